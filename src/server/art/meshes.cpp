/*
 * Writes small meshes as OBJ text. Relief lays out a grid and Medal a ring of corners around a
 * centre, and both append points and faces to one ObjWriter. Faces name points by the order in
 * which they were written, so that order has to match the index arithmetic.
 */
#include "meshes.h"

#include <cmath>
#include <initializer_list>
#include <numbers>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic::Art {
namespace {

constexpr double pi = std::numbers::pi;

class ObjWriter {
 public:
  // The texture lies flat over this much, around the origin.
  ObjWriter(double width, double height) : width_(width), height_(height) {}

  // As the player is to see it. Points are numbered from 0.
  void Point(double x, double y, double nearness) {
    // Rounding removes the tiny remainders of sines that should be 0, and adding 0.0 turns -0 into
    // 0.
    const auto rounded = [](double value) { return std::round(value * 1e4) / 1e4 + 0.0; };
    text_ += Format("v {0} {1} {2}\nvt {3} {4}\n", rounded(-x), rounded(y), rounded(-nearness),
                    rounded(x / width_ + 0.5), rounded(y / height_ + 0.5));
  }

  // Clockwise.
  void Face(std::initializer_list<int> points) {
    text_ += 'f';
    for (const int point : points) text_ += Format(" {0}/{0}", point + 1);
    text_ += '\n';
  }

  const std::string& Text() const { return text_; }

 private:
  const double width_, height_;
  std::string text_;
};

}  // namespace

std::string Relief(float depth) {
  constexpr int columns = 6, rows = 8;
  ObjWriter mesh(3, 4);
  for (int row = 0; row <= rows; ++row) {
    for (int column = 0; column <= columns; ++column) {
      const double u = 1.0 * column / columns, v = 1.0 * row / rows;
      mesh.Point(3 * (u - 0.5), 4 * (v - 0.5), depth * std::sin(pi * u) * std::sin(pi * v));
      const int here = row * (columns + 1) + column, below = here - columns - 1;
      // Row 1, column 1 is point 8, with 1 below it: the face is 8, 1, 0, 7.
      if (row > 0 && column > 0) mesh.Face({here, below, below - 1, here - 1});
    }
  }
  return mesh.Text();
}

std::string Medal(int corner_count) {
  ObjWriter mesh(1, 1);
  mesh.Point(0, 0, 0.08);
  for (int corner = 0; corner < corner_count; ++corner) {
    const double angle = 2 * pi * corner / corner_count;
    mesh.Point(0.42 * std::sin(angle), 0.42 * std::cos(angle), 0.08);
    mesh.Point(0.5 * std::sin(angle), 0.5 * std::cos(angle), 0);
    // Corner k has its inner point at 1 + 2k and its outer one at 2 + 2k. The last corner wraps:
    // of six, corner 5 joins 11 to 1.
    const int inner = 1 + 2 * corner, next = 1 + 2 * ((corner + 1) % corner_count);
    mesh.Face({0, inner, next});
    mesh.Face({inner, inner + 1, next + 1, next});
  }
  return mesh.Text();
}

}  // namespace OrvikGames::Tamsic::Art
