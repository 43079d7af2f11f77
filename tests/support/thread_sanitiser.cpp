// The packaged libraries are built without the thread sanitiser, which cannot see their locks and counters.

#include <mutex>
#include <string>

// gRPC calls these in place of the standard library's own, beneath which its frame would be missing from the stack.
template class std::basic_string<char>;

// Whoever lets go of an exception last frees it. The linker leads both ways of letting go through this lock, which
// shows the order that the standard library's counter gives them.
static std::recursive_mutex letting_go;

extern "C" {

void __real___cxa_end_catch();
void __wrap___cxa_end_catch() {
  const std::lock_guard lock(letting_go);
  __real___cxa_end_catch();
}

// std::exception_ptr::_M_release()
void __real__ZNSt15__exception_ptr13exception_ptr10_M_releaseEv(void* pointer);
void __wrap__ZNSt15__exception_ptr13exception_ptr10_M_releaseEv(void* pointer) {
  const std::lock_guard lock(letting_go);
  __real__ZNSt15__exception_ptr13exception_ptr10_M_releaseEv(pointer);
}

// A suppression must match the later of two accesses: the sanitiser often has forgotten the stack of the earlier.
// Results of gRPC reach us through a queue, so nothing of ours but the listener of its log runs beneath its frames.
const char* __tsan_default_suppressions() {
  return "called_from_lib:libgrpc.so\n"
         "called_from_lib:libgrpc++.so\n"
         "called_from_lib:libssl.so\n"
         "called_from_lib:libcrypto.so\n"
         "race:libgrpc.so\n"
         "race:libgrpc++.so\n"
         "race:libgpr.so\n"
         "race:libupb.so\n"
         "race:libabsl_\n"
         "race:/usr/include/grpcpp/\n"
         // These read or free what gRPC has made.
         "race:Tamsic::BytesOf\n"
         "race:Tamsic::Channel::Exchange::Failure\n"
         "race:std::destroy_at<grpc::ClientContext>\n"
         // Copies of an exception share its message, under another counter.
         "race:std::runtime_error::~runtime_error\n";
}

}  // extern "C"
