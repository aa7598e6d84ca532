/*
 * Draws one page of labelled rows, filling in each row's answer as it is drawn. Opening the page
 * empties the answers, which is what lets the rows marked asksOnce be asked again.
 */
#include "debugger/information_window.h"

#include "debugger/gui.h"

namespace debugger {

void InformationWindow::Initialize() {
  for (const InformationSection& section : page_)
    for (const InformationRow& row : section.rows) Gui::NeedLetters(row.label);
}

void InformationWindow::OnEnter() {
  for (InformationSection& section : page_)
    for (InformationRow& row : section.rows) row.answer.clear();
}

void InformationWindow::OnDrawScrollableWindow() {
  for (InformationSection& section : page_) {
    DrawTitle(section.title);
    for (InformationRow& row : section.rows) {
      if (!row.value)
        row.answer = "unsupported";
      else if (!row.asksOnce || row.answer.empty())
        row.answer = row.value();
      Gui::NeedLetters(row.answer);
      DrawItem(row.label, row.answer);
    }
  }
}

}  // namespace debugger
