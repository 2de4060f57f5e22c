#pragma once
namespace ulvar { struct SubtractiveRandom { explicit SubtractiveRandom(int){} }; }
