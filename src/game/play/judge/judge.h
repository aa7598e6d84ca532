#pragma once

#include <iosfwd>
#include <string>
#include <vector>

namespace Proj_Pvlo {
struct MusicPlayConfig;
}

namespace Proj_Pvlo::Judge {

struct KeyTouch;

// The command "judge": plays touches against notes without drawing and prints every judgement. Answers the
// program's exit code. The tables come from the packed content.
int Judge(const std::vector<std::string>& args, std::ostream& out, std::ostream& errors);

// The same with rows and tables at hand.
void Play(const std::vector<MusicPlayConfig>& notes, const std::vector<KeyTouch>& touches, double fps,
          int rate, std::ostream& out);

}  // namespace Proj_Pvlo::Judge
