/**
 * Gives the Korean wording for the same English keys as the Hindi table, so a text added to or
 * renamed in one needs the same in the other. The placeholders keep their spelling but follow
 * Korean word order: with "Staff" and "clocked in", the override message becomes "매니저 처리로 Staff 님
 * 출근". That is why "clocked in" and "clocked out" are short nouns here and not full verbs. The two
 * sentences that begin with "Was asked to join and has not answered yet." are separate entries,
 * and a change to the shared part has to be made in both.
 */
export const TEXTS = {
  "An employer has set this person a new password and could have answered in their name, so the invitation ended. You can send it again.":
    "다른 고용주가 이 사람의 비밀번호를 새로 설정해 대신 답할 수 있었으므로 초대가 종료되었습니다. 다시 보낼 수 있습니다.",
  "An employer of this person could have answered in their name.":
    "다른 고용주가 이 사람을 대신해 답할 수 있었습니다.",
  "Invitation ended": "초대 종료됨",
  "Invite again": "다시 초대",
  "{x} {t} by manager override": "매니저 처리로 {x} 님 {t}",
  "All staff": "전체 직원",
  "Clock-in override": "출근 처리",
  "Clock-out override": "퇴근 처리",
  "clocked in": "출근",
  "clocked out": "퇴근",
  "Confirm clock-in": "출근 확정",
  "Confirm clock-out": "퇴근 확정",
  "Currently off the clock": "현재 근무 중 아님",
  "Enter a short reason for the attendance override": "처리 사유를 짧게 입력하세요",
  "Full details": "전체 정보",
  "Give these to {x}. The password is shown only now — they can ask a manager to reset it any time.":
    "{x} 님에게 전달하세요. 비밀번호는 지금만 보입니다. 매니저가 언제든 재설정할 수 있습니다.",
  "Invitation taken back": "초대를 취소했습니다",
  Invite: "초대",
  "Invite a colleague": "동료 초대",
  Invited: "초대됨",
  "Last sign-in {x}": "마지막 로그인 {x}",
  "Manager Clock-In Override": "매니저 출근 처리",
  "Manager Clock-Out Override": "매니저 퇴근 처리",
  "Managers can record an audited attendance override if the employee cannot self-clock via GPS.":
    "직원이 GPS로 출근할 수 없을 때 매니저가 대신 기록할 수 있습니다.",
  "Never signed in": "로그인한 적 없음",
  "No matching staff members": "맞는 직원이 없습니다",
  "On clock": "근무 중",
  "On Clock ({n})": "근무 중 ({n})",
  "Reason for Override (Required) *": "처리 사유 (필수) *",
  "Reports to:": "상급자:",
  "Salary & bank profile": "급여·계좌 프로필",
  "Search name, @username, role": "이름, @아이디, 역할 검색",
  "Send invitation": "초대 보내기",
  "Staff Details": "직원 정보",
  "Take back the invitation": "초대 취소",
  "The name they already sign in with. They are asked to join at their next sign-in.":
    "이미 쓰고 있는 로그인 이름입니다. 다음 로그인 때 합류 여부를 묻습니다.",
  "Their username": "직원의 사용자 이름",
  "This closes the employee’s active timecard and logs your manager override in the restaurant audit trail.":
    "현재 출근 기록을 마감하며, 매니저 처리로 남습니다.",
  "This records an immediate timecard entry and logs your manager override in the restaurant audit trail.":
    "지금 바로 출근이 기록되며, 매니저 처리로 남습니다.",
  "View shifts in Schedule": "근무표에서 보기",
  "Was asked to join and has not answered yet.": "초대했지만 아직 답이 없습니다.",
  "Was asked to join and has not answered yet. The question waits at their next sign-in.":
    "초대했지만 아직 답이 없습니다. 다음 로그인 때 질문이 표시됩니다.",
};
