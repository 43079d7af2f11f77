// gRPC keeps threads in reserve. One that is only just being started when a test program ends has not yet freed what it
// was given.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:gpr_malloc\n"
         "leak:grpc_core::Thread::Thread\n";
}
