/**
 * Korean wording for the sales report page: key figures, busy hours, dish classification, daily
 * variance, preparation quantities and the question-and-answer panel. English source sentences are
 * the keys, and figures enter through marks in braces. Much of the text explains why a figure is
 * absent, for example when there are no paid orders or recipe costs. The translations must keep
 * these reasons apart, since each sends the reader to a different remedy.
 */
export const REPORTS = {
  "Observed peak hours: {x}": "가장 바쁜 시간: {x}",
  "Insufficient data — no paid orders in selected range":
    "데이터 부족 — 선택한 기간에 결제된 주문이 없습니다",
  "Observed item ticket peaks: {x}": "조리 주문이 몰린 시간: {x}",
  "Insufficient data: no timestamped item lines in the selected range.":
    "데이터 부족: 선택한 기간에 시간이 기록된 품목이 없습니다.",
  "Insufficient data: at least 3 active business days with paid orders are required to calculate daily variance.":
    "데이터 부족: 비교하려면 결제된 주문이 있는 영업일이 3일 이상 필요합니다.",
  "Insufficient revenue baseline in selected range.": "선택한 기간에 비교할 매출이 부족합니다.",
  "Above period average": "기간 평균보다 높음",
  "Below period average": "기간 평균보다 낮음",
  "Statistical deviation vs period daily average. External causes are not recorded in POS data.":
    "기간 일평균과의 차이입니다. 외부 원인은 POS에 기록되지 않습니다.",
  "{x} differed from the period daily average by more than +35% or −45%.":
    "{x}: 일평균보다 +35% 또는 −45% 넘게 차이가 났습니다.",
  "All active business days fell within −45% to +35% of the period daily average.":
    "모든 영업일이 일평균의 −45% ~ +35% 안에 있었습니다.",
  "Business date": "영업일",
  "Channel filter": "채널 필터",
  "Selected business date range": "선택한 영업일 기간",
  "Order channel filter": "주문 채널 필터",
  "All paid orders": "결제된 모든 주문",
  "Total paid orders": "결제된 주문 수",
  "Total gross sales revenue": "총매출",
  "Total net sales (ex-tax)": "순매출 (세금 제외)",
  "Total tax collected": "총세금",
  "Total discounts": "총할인",
  "Total tips": "총팁",
  "Average order value (gross)": "평균 주문 금액 (총액)",
  "Business days with paid orders": "매출이 있는 영업일",
  "Peak hour {x}": "피크 시간 {x}",
  "Business day {x}": "영업일 {x}",
  "{n} orders, gross {x}, tax {x2}": "주문 {n}건, 총액 {x}, 세금 {x2}",
  "Payment method {t}": "결제 수단 {t}",
  "{n} payments, amount {x}, tips {x2}": "결제 {n}건, 금액 {x}, 팁 {x2}",
  "Top dish #{n} {x}": "인기 메뉴 #{n} {x}",
  "{n} sold, gross revenue {x}": "{n}개 판매, 매출 {x}",
  "The selected report range does not contain the figures needed.":
    "선택한 보고서 기간에 필요한 수치가 없습니다.",
  "Answer withheld: contains figure(s) not present in report facts ({x}).":
    "답변 보류: 보고서에 없는 수치가 포함됨 ({x}).",
  "Answer withheld: no report facts were cited.": "답변 보류: 인용된 보고서 수치가 없습니다.",
  "Sales Volume & Revenue Breakdown": "판매량·매출 분석",
  "Insufficient data: 0 sold dishes in this date range. Recipe ingredient costs are also required before margin can be calculated.":
    "데이터 부족: 이 기간에 팔린 메뉴가 없습니다. 마진을 계산하려면 레시피 재료비도 필요합니다.",
  "Item Volume & Ingredient Margin Classification": "판매량·재료 마진별 메뉴 분류",
  "Ingredient Margin": "재료 마진",
  "Computed from sold quantities, gross item revenue, and configured recipe / BOM ingredient costs ({n}/{n2} dishes costed; excludes labour and overhead).":
    "판매량, 매출, 레시피 재료비로 계산했습니다 (메뉴 {n}/{n2}개 원가 입력됨, 인건비·경비 제외).",
  "Item Volume & Gross Revenue Classification": "판매량·매출별 메뉴 분류",
  "Labelled strictly as Gross Revenue because only {n} of {n2} sold dishes have recipe/BOM ingredient costs. Configure recipe ingredient costs for all dishes to compute margin.":
    "판매 메뉴 {n2}개 중 {n}개만 재료비가 있어 총매출로 표시합니다. 마진을 보려면 모든 메뉴의 재료비를 입력하세요.",
  "Labelled strictly as Gross Revenue. Recipe / BOM ingredient costs are required to compute item margin.":
    "총매출로 표시합니다. 마진을 계산하려면 레시피 재료비가 필요합니다.",
  "Paid sales in selected date range": "선택한 기간의 매출",
  "dish portion": "메뉴 판매 수량",
  "0 paid orders in selected date range — widen the date range or record sales first":
    "선택한 기간에 결제된 주문이 없습니다. 기간을 넓히거나 먼저 판매를 기록하세요",
  "Dish ingredient recipes configured": "메뉴 레시피 등록",
  "{n} found": "{n} 있음",
  "dish-to-ingredient recipe link": "레시피 연결",
  "No dish recipes configured yet — link ingredients per portion in Menu → Edit dish":
    "아직 레시피가 없습니다. 메뉴 → 메뉴 수정에서 1인분 재료를 연결하세요",
  "Configure recipes": "레시피 설정",
  "Active stock items & on-hand quantities": "재고 품목·보유 수량",
  "{n} tracked": "{n} 관리 중",
  "active stock item": "재고 품목",
  "No stock items tracked yet — add ingredients and shelf counts in Stock":
    "관리 중인 재고가 없습니다. 재고에서 재료와 수량을 추가하세요",
  "Open Stock": "재고 열기",
  "Observed active trading days in sample": "집계된 영업일 수",
  "Ingredient Preparation Calculator & Notes": "재료 준비량 계산·메모",
  "Preparation guidance requires paid item sales, dish ingredient recipes, and tracked stock on hand.":
    "준비량을 계산하려면 판매 기록, 레시피, 재고 수량이 필요합니다.",
  "Checklist complete (3/3)": "준비 완료 (3/3)",
  "Data needed ({n}/3)": "데이터 필요 ({n}/3)",
  "No sold dishes matched a configured recipe": "판매된 메뉴와 연결된 레시피가 없습니다",
  "Recipes and stock items exist, but none of the dishes sold in this date range are linked to recipe ingredients yet.":
    "레시피와 재고는 있지만 이 기간에 팔린 메뉴와 연결된 것이 없습니다.",
  Ingredient: "재료",
  "Used in range": "기간 사용량",
  "Avg / day": "일평균",
  "On hand": "보유",
  "1-day shortfall": "1일 부족분",
  Covered: "충분",
  "AI chef prep summary is unavailable": "AI 준비 요약을 쓸 수 없습니다",
  "Drafting chef notes": "주방 메모 작성 중",
  "Draft chef prep notes from figures (AI)": "수치로 준비 메모 만들기 (AI)",
  "Uses only the calculated ingredient table above; staff review before acting.":
    "위 재료 표만 사용합니다. 실행 전에 직원이 확인하세요.",
  "AI-drafted preparation notes (verify shelf stock before prepping):":
    "AI가 쓴 준비 메모 (준비 전에 재고를 확인하세요):",
  "Cited figures: {x}": "인용 수치: {x}",
  "paid order": "결제된 주문",
  "Quick date presets": "기간 빠른 선택",
  "Rule-based observations & traceable data Q&A — {x}": "수치 기반 분석·질문 — {x}",
  "Deterministic formulas + cited facts": "정해진 계산식 + 인용 수치",
  "Every chart and table below is computed directly from paid POS orders, item timestamps, recipes, and stock counts in the selected date range. No external causes or unrecorded costs are assumed.":
    "아래 차트와 표는 선택한 기간의 결제 주문, 품목 시간, 레시피, 재고로 계산합니다. 기록되지 않은 원인이나 비용은 추측하지 않습니다.",
  "Observed Busy Hours & Ticket Timing": "바쁜 시간·조리 주문 시간",
  "Derived strictly from actual": "계산 근거:",
  "timestamps in {x}.": "시각 기준, {x}.",
  "Insufficient data for busy-hour analysis": "바쁜 시간을 분석할 데이터가 부족합니다",
  "0 paid orders in the selected window. Busy hours and rush windows are only shown when real order timestamps exist.":
    "선택한 기간에 결제된 주문이 없습니다. 실제 주문 시간이 있어야 표시됩니다.",
  "Paid Order Peak Windows": "결제 주문 피크 시간",
  "Kitchen / Bar Item Ticket Windows": "주방 / 바 주문 시간대",
  "{n} sent ({n2}%)": "{n}건 전송 ({n2}%)",
  "Below-average order count and unit figure in this range.":
    "이 기간에 주문 수와 단가가 평균보다 낮습니다.",
  "High Volume · High Margin": "판매 많음 · 마진 높음",
  "Above-average quantity and unit ingredient margin.": "판매량과 재료 마진이 평균 이상입니다.",
  "High Volume · High Revenue": "판매 많음 · 매출 높음",
  "Above-average quantity and unit selling revenue.": "판매량과 단가가 평균 이상입니다.",
  "High Volume · Lower Margin": "판매 많음 · 마진 낮음",
  "Popular dishes with below-average unit ingredient margin.":
    "인기는 많지만 재료 마진이 평균보다 낮습니다.",
  "High Volume · Lower Unit Revenue": "판매 많음 · 단가 낮음",
  "Popular dishes with lower average selling price per unit.":
    "인기는 많지만 단가가 평균보다 낮습니다.",
  "Lower Volume · High Margin": "판매 적음 · 마진 높음",
  "Fewer orders, higher unit ingredient margin.": "주문은 적지만 재료 마진이 높습니다.",
  "Lower Volume · High Unit Revenue": "판매 적음 · 단가 높음",
  "Fewer orders, higher unit selling price.": "주문은 적지만 단가가 높습니다.",
  "Lower Volume · Lower Margin": "판매 적음 · 마진 낮음",
  "Lower Volume · Lower Revenue": "판매 적음 · 매출 낮음",
  "Metric: {t}": "기준: {t}",
  "None in this group.": "이 그룹에는 없습니다.",
  "Insufficient item sales data": "품목 판매 데이터 부족",
  "No non-voided item sales were recorded in this date range.": "이 기간에 판매된 품목이 없습니다.",
  "Daily Revenue Variance (Rule-Based)": "일별 매출 편차",
  "Flags business days exceeding +35% or falling below −45% of the period daily average. External causes are never guessed.":
    "일평균보다 +35% 높거나 −45% 낮은 영업일을 표시합니다. 외부 원인은 추측하지 않습니다.",
  "Insufficient days for variance comparison": "비교할 영업일이 부족합니다",
  "What were total gross sales and average order value?": "총매출과 평균 주문 금액은 얼마였나요?",
  "Which hour had the highest paid order count?": "결제 주문이 가장 많은 시간은 언제였나요?",
  "Which top dish generated the most gross revenue?": "매출이 가장 높은 메뉴는 무엇이었나요?",
  "Traceable Report Q&A": "보고서 질문하기",
  "Ask a question about the selected range ({x} to {x2}). Answers use only numbered report facts and withhold any unverified figure.":
    "선택한 기간에 대해 물어보세요 ({x} ~ {x2}). 번호가 붙은 보고서 수치로만 답합니다.",
  "AI Report Q&A is not active": "AI 보고서 질문이 꺼져 있습니다",
  "e.g. What were total gross sales and peak order hours?": "예: 총매출과 가장 바쁜 시간은?",
  "Checking facts": "수치 확인 중",
  "Ask Q&A": "질문하기",
  "Insufficient report facts to answer this question:": "답변할 수치가 부족합니다:",
  "Cited source facts ({n}):": "인용한 수치 ({n}):",
  "Trace ID: {x}": "추적 ID: {x}",
  "Inspect numbered source facts ({n})": "번호별 수치 보기 ({n})",
  "item portion": "품목 수량",
  "recipe link": "레시피 연결",
  "stock item": "재고 품목",
  "Assumptions & timezone:": "기준·시간대:",
  "Grouped in {x} ({x2}, {x3}); each business day runs {x4} → {x5}. Counts only closed":
    "{x} 기준 ({x2}, {x3}), 영업일은 {x4} → {x5}. 마감된 것만 집계:",
  "Item ingredient margin uses configured recipe/BOM ingredient costs (excludes labour and overhead).":
    "재료 마진은 레시피 재료비 기준입니다 (인건비·경비 제외).",
  "Item figures show Gross Revenue only — recipe ingredient costs are required to compute margin.":
    "품목은 총매출만 표시합니다. 마진을 보려면 재료비가 필요합니다.",
  "orders and excludes voided item lines. {t}": "주문이며 취소된 품목은 제외합니다. {t}",
  "Insufficient data in selected range": "선택한 기간의 데이터가 부족합니다",
  "0 paid orders were recorded between {x} and {x2}. Choose a wider date range or clear channel filters to view sales figures.":
    "{x} ~ {x2} 기간에 결제된 주문이 없습니다. 기간을 넓히거나 채널 필터를 지우세요.",
  "Loading sales figures": "매출 불러오는 중",
  "Insufficient data — no paid orders in this range.":
    "데이터 부족 — 이 기간에 결제된 주문이 없습니다.",
  "Insufficient data — no sold items in this range.":
    "데이터 부족 — 이 기간에 팔린 품목이 없습니다.",
  "Gross revenue of each business day": "영업일별 총매출",
  "Tax {n}": "세금 {n}",
  "Disc. {n}": "할인 {n}",
  "Tips {n}": "팁 {n}",
  "(local time, {x})": "(현지 시간, {x})",
  "Observed sales by hour of day": "시간대별 매출",
  "Insufficient data — no paid order timestamps in this range.":
    "데이터 부족 — 이 기간에 결제 시간이 기록된 주문이 없습니다.",
  "Payment method totals are shown when Channel is set to “All channels”.":
    "결제 수단별 합계는 채널이 “전체 채널”일 때 표시됩니다.",
  "Insufficient data — no completed payments in this range.":
    "데이터 부족 — 이 기간에 완료된 결제가 없습니다.",
};
