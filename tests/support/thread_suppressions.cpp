// The packaged libraries are built without the thread sanitiser, which cannot see their locks and counters. Results of
// gRPC reach us through a queue, so nothing of ours but the listener of its log runs beneath one of its frames.
extern "C" const char* __tsan_default_suppressions() {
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
         "race:std::destroy_at<grpc::ClientContext>\n"
         // The standard library counts who holds an exception, and who its message.
         "race:std::__exception_ptr::exception_ptr::_M_release\n"
         "race:std::runtime_error::~runtime_error\n";
}
