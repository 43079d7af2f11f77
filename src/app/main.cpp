#include <cstdio>

#include "engine/loop/main_loop.h"

int main() {
  using namespace OrvikGames::Tamsic;

  MainLoop loop;
  loop.Post([] { std::puts("tamsic: hello. There is nothing to play yet."); });
  loop.RunFrame();
}
