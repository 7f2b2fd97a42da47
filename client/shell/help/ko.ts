/** English text to translation. Names in quotation marks stay English: the screen's own translation replaces them. */
export const KOREAN_HELP: Readonly<Record<string, string>> = {
  "Help & Page Guide": "도움말 및 화면 안내",
  "Search help guides": "도움말 검색",
  "Search guides (e.g. AI features, API key, Gemini, valet, happy hour, KDS)…":
    "도움말 검색(예: AI 기능, API 키, Gemini, 발레파킹, 해피아워, KDS)…",
  "Matched to current page:": "현재 화면에 맞는 안내:",
  "On this page": "이 화면",
  "More guides": "다른 안내",
  "{n} min read": "{n}분 소요",
  "Step-by-step workflow": "단계별 사용법",
  "How to Activate AI Features (Step-by-Step)": "AI 기능 켜는 방법(단계별)",
  "Practical tips": "유용한 팁",
  "Common questions": "자주 묻는 질문",
  "Today & Shift Action Centre": "오늘 화면과 근무 현황",
  "Home & Live Triage": "홈 및 실시간 알림",
  "Open Today": "오늘 화면 열기",
  "Today is where a shift begins. It shows what needs somebody right now, and how the day is going, arranged for the work you do.":
    "근무는 오늘 화면에서 시작합니다. 지금 누군가의 손길이 필요한 일과 하루의 흐름을 맡은 업무에 맞게 보여 줍니다.",
  "The evening by the clock: who comes when, and at which table.":
    "누가 언제 오고 어느 테이블에 앉는지 시간순으로 보입니다.",
  "How many guests come back, and what their visits bring.":
    "얼마나 많은 고객이 다시 오고 얼마를 쓰는지 보입니다.",
  "Every car from the door to the bay and back, one column for each step.":
    "입구에서 주차면까지, 다시 입구까지 모든 차량을 단계별 칸으로 보여 줍니다.",
  "The week at a glance: who works when.": "누가 언제 일하는지 한 주를 한눈에 봅니다.",
  "The whole network first: sales, outlets, and what needs the head office.":
    "전체 매장의 매출과 현황, 본사가 처리할 일이 먼저 나옵니다.",
  "Fresh goods with their price, their seller and the smallest order.":
    "신선한 상품과 가격, 판매자, 최소 주문량이 보입니다.",
  "Places for your advertisement and used equipment, in one market.":
    "광고 자리와 중고 장비를 한 마켓에서 볼 수 있습니다.",
  "All settings by area, with a search that understands plain words.":
    "영역별로 정리된 모든 설정과, 평소 쓰는 말로 찾는 검색창입니다.",
  "The day's figures first, then everything that waits for somebody.":
    "맨 위에 오늘의 수치, 그 아래에 처리를 기다리는 일이 나옵니다.",
  "1. Begin with what is urgent": "1. 급한 일부터 보기",
  "Late dishes, calling guests and requests that wait for an answer each have a line. The button at its end, such as “Kitchen Screen” or “Open Tables”, takes you there.":
    "늦어진 요리, 직원을 부르는 고객, 답을 기다리는 요청이 한 줄씩 표시됩니다. 줄 끝의 “Kitchen Screen”이나 “Open Tables” 같은 버튼을 누르면 바로 이동합니다.",
  "2. Switch the layout to your work": "2. 내 업무에 맞게 배치 바꾸기",
  "The list that says “View: All functions” arranges the screen for a waiter, a cashier or the kitchen. You can change it at any time.":
    "“View: All functions”라고 적힌 목록에서 홀 직원, 계산 담당, 주방에 맞는 배치를 고를 수 있습니다. 언제든지 바꿀 수 있습니다.",
  "3. Keep an eye on the day": "3. 하루의 흐름 살피기",
  "Sales, open orders and guests count for the current business day, which ends when your restaurant closes, not at midnight. “Refresh” reads them again.":
    "매출, 진행 중인 주문, 고객 수는 현재 영업일을 기준으로 합니다. 영업일은 자정이 아니라 매장이 문을 닫을 때 끝납니다. “Refresh”를 누르면 다시 읽어 옵니다.",
  "Press Ctrl+K (Cmd+K on a Mac) anywhere and type a word, such as “printer”: you jump straight to it.":
    "어디서든 Ctrl+K(Mac은 Cmd+K)를 누르고 “printer” 같은 단어를 입력하면 바로 이동합니다.",
  "On a phone, “Customize navigation” puts the four screens you use most into the bar at the bottom.":
    "휴대폰에서는 “Customize navigation”으로 가장 자주 쓰는 네 화면을 아래쪽 막대에 둘 수 있습니다.",
  "I own the restaurant. Does a layout such as “Waiter” take rights away from me?":
    "저는 매장 주인입니다. “Waiter” 같은 배치를 고르면 권한이 줄어드나요?",
  "Never. A layout only brings other things to the top. Everything you may do stays within reach.":
    "아닙니다. 배치는 위에 보이는 것만 바꿉니다. 할 수 있는 일은 모두 그대로 남습니다.",
  "AI Features": "AI 기능",
  "Activation, API Keys & Co-Pilot": "켜기, API 키, 도우미",
  "Open AI Settings": "AI 설정 열기",
  "The AI reads paper menus, invoices and receipts, writes dish descriptions, makes dish photos and answers questions about your figures. It only ever suggests: nothing is saved before one of you has looked at it and confirmed it.":
    "AI는 종이 메뉴판, 거래 명세서, 영수증을 읽고, 요리 설명을 쓰고, 요리 사진을 만들고, 매장 수치에 관한 질문에 답합니다. AI는 제안만 합니다. 사람이 확인하기 전에는 아무것도 저장되지 않습니다.",
  "Where to Activate & Add Your API Key in Settings": "설정에서 AI를 켜고 API 키를 넣는 곳",
  "One key, entered once, switches the AI on for the whole restaurant.":
    "키를 한 번만 넣으면 매장 전체에서 AI를 쓸 수 있습니다.",
  "Choose Managed AI or paste & test your API key":
    "기본 제공 AI를 고르거나 API 키를 붙여 넣고 시험하기",
  "Guided restaurant setup & paper menu AI import":
    "안내에 따른 매장 설정과 종이 메뉴판 AI 가져오기",
  "All AI Features in Dizodad (Quick Overview)": "Dizodad의 모든 AI 기능(한눈에 보기)",
  "Paper Menu Photo & PDF Scanner": "종이 메뉴판 사진·PDF 읽기",
  "Photograph your printed menu, and its dishes and prices stand ready for your check.":
    "인쇄된 메뉴판을 찍으면 요리와 가격이 정리되어 확인만 하면 됩니다.",
  "Descriptions, Dish Research, Allergens & Translations": "설명, 요리 조사, 알레르기 성분, 번역",
  "Fills in what guests ask about a dish: what is in it, what it may trigger, and its name in their language.":
    "고객이 묻는 내용을 채워 줍니다. 무엇이 들어 있는지, 무엇에 주의해야 하는지, 고객의 언어로 뭐라고 하는지 알려 줍니다.",
  "AI Dish Photo & 2s Video Studio": "AI 요리 사진 및 2초 영상",
  "Makes a photo or a short video of a dish that has none, or a better one from your own photo.":
    "사진이 없는 요리의 사진이나 짧은 영상을 만들고, 직접 찍은 사진을 더 보기 좋게 바꿉니다.",
  "Expense Receipt OCR": "지출 영수증 읽기",
  "Reads the vendor, the date and the amounts from a photo of a receipt.":
    "영수증 사진에서 거래처, 날짜, 금액을 읽습니다.",
  "Supplier Invoice & Stock Sheet OCR": "거래 명세서와 재고 조사표 읽기",
  "Takes deliveries and handwritten counts over from a photo, line by line.":
    "입고 내역과 손으로 쓴 재고 조사를 사진에서 한 줄씩 옮깁니다.",
  "Grounded Report Q&A & Chef Prep Suggestions": "보고서 질문과 준비량 제안",
  "Answers questions from your own sales figures and suggests how much to prepare.":
    "매장의 실제 매출로 질문에 답하고 얼마나 준비할지 제안합니다.",
  "Guest Review Replies & Complaint Clustering": "고객 후기 답글과 불만 정리",
  "Drafts a polite reply to a review and shows which complaints come up again and again.":
    "후기에 정중한 답글 초안을 쓰고, 자주 나오는 불만을 보여 줍니다.",
  "Settings Assistant & SOP / Academy Q&A": "설정 도우미와 매뉴얼 질문",
  "Finds the right setting for a plain question and answers from your own manuals.":
    "쉬운 말로 물으면 알맞은 설정을 찾고, 매장 매뉴얼에서 답합니다.",
  "1. Open the AI settings": "1. AI 설정 열기",
  "Press “Open AI Settings” above. Only people who may change settings can do this.":
    "위의 “Open AI Settings”를 누르세요. 설정을 바꿀 권한이 있는 사람만 할 수 있습니다.",
  "2. Choose who provides the AI": "2. 누가 AI를 제공할지 고르기",
  "“Simple Managed AI” needs nothing from you, where your Dizodad server offers it. Otherwise choose “Advanced Provider mode” and use a key of your own.":
    "사용 중인 Dizodad 서버가 제공한다면 “Simple Managed AI”는 준비할 것이 없습니다. 그렇지 않으면 “Advanced Provider mode”를 고르고 직접 만든 키를 쓰세요.",
  "3. Create a key and paste it": "3. 키를 만들어 붙여 넣기",
  "Pick one provider from the list below, press “Create API Key”, copy the key and paste it into the AI settings. It takes about two minutes.":
    "아래 목록에서 제공업체 하나를 골라 “Create API Key”를 누르고, 키를 복사해 AI 설정에 붙여 넣으세요. 약 2분이면 됩니다.",
  "4. Test, then save": "4. 시험한 뒤 저장하기",
  "Press “Test”. When the key works, press “Save AI settings”. The AI buttons now show in Menu, Stock and Reports.":
    "“Test”를 누르세요. 키가 작동하면 “Save AI settings”를 누르세요. 이제 메뉴, 재고, 보고서 화면에 AI 버튼이 나타납니다.",
  "Every AI result is a suggestion. Read it before you confirm it, above all allergens and prices.":
    "AI의 결과는 모두 제안입니다. 확인하기 전에 꼭 읽어 보세요. 특히 알레르기 성분과 가격을 살피세요.",
  "In your restaurant the key stays on the server and is never shown again. In a demo it stays in this browser.":
    "실제 매장에서는 키가 서버에만 저장되고 다시 표시되지 않습니다. 데모에서는 이 브라우저에만 남습니다.",
  "Texts and pictures can come from two different providers.":
    "글과 사진을 서로 다른 제공업체에 맡길 수 있습니다.",
  "Which provider should I start with?": "어느 제공업체로 시작하면 좋을까요?",
  "Google Gemini. An ordinary Google account is enough, it has a free tier, and one key reads menus, writes texts and makes photos.":
    "Google Gemini입니다. 일반 Google 계정이면 충분하고 무료 사용량이 있으며, 키 하나로 메뉴판 읽기, 글쓰기, 사진 만들기를 모두 할 수 있습니다.",
  "Does the AI cost extra?": "AI에 추가 비용이 드나요?",
  "Dizodad adds nothing. With a key of your own you pay the provider for what you use, usually less than a rupee for a page of menu.":
    "Dizodad는 아무것도 더 받지 않습니다. 직접 만든 키를 쓰면 사용한 만큼 제공업체에 내며, 메뉴판 한 쪽에 보통 1루피도 들지 않습니다.",
  "Can the AI invent figures?": "AI가 수치를 지어낼 수 있나요?",
  "Answers about your sales are made from your own records. A figure that isn't in them is pointed out to you.":
    "매출에 관한 답은 매장의 기록으로 만듭니다. 기록에 없는 수치는 따로 표시해 알려 드립니다.",
  "I already pay for a chat subscription. Why is there another bill?":
    "채팅 구독료를 이미 내고 있는데 왜 또 청구되나요?",
  "Providers sell the chat app and the API apart. A key is billed through the API account, even when you have a subscription.":
    "제공업체는 채팅 앱과 API를 따로 판매합니다. 구독 중이어도 키 사용료는 API 계정으로 청구됩니다.",
  "Tables & Floor Plan": "테이블과 평면도",
  "Front of House": "홀",
  "Open Tables": "테이블 화면 열기",
  "Your dining room as it is right now: which table is free, who is waiting for food, who wants to pay. Touch a table to work with it.":
    "지금 홀의 모습을 그대로 보여 줍니다. 어느 테이블이 비었는지, 누가 음식을 기다리는지, 누가 계산하려는지 알 수 있습니다. 테이블을 누르면 작업할 수 있습니다.",
  "The room as cards: each table with its guests, its time and its bill.":
    "카드로 본 홀: 테이블마다 고객, 시간, 금액이 나옵니다.",
  "1. Choose how you see the room": "1. 홀을 보는 방식 고르기",
  "“Map” draws the tables where they stand, “Cards” shows more about each one, and “List” is quickest on a small phone.":
    "“Map”은 테이블을 실제 위치에 그리고, “Cards”는 테이블마다 더 자세히 보여 주며, “List”는 작은 휴대폰에서 가장 빠릅니다.",
  "2. Seat guests and take their order": "2. 고객을 앉히고 주문받기",
  "Touch a free table, choose how many people there are, and press “Seat … & Open POS”. Their order opens at once. Touching a taken table opens its order again.":
    "빈 테이블을 누르고 인원을 고른 뒤 맨 아래의 큰 버튼을 누르세요. 주문 화면이 바로 열립니다. 고객이 앉은 테이블을 누르면 그 주문이 다시 열립니다.",
  "3. Answer calls and free the table": "3. 호출에 답하고 테이블 비우기",
  "A guest who calls shows above the room: press “On my way”, then “Done”. After payment the table needs cleaning. Touch it once it is clean, and it is free again.":
    "고객이 부르면 홀 위쪽에 표시됩니다. “On my way”를 누르고, 끝나면 “Done”을 누르세요. 계산이 끝난 테이블은 청소가 필요합니다. 다 치운 뒤 테이블을 누르면 다시 빈 테이블이 됩니다.",
  "“Edit layout” and the QR codes for the tables are there for people with the right “Floor Plan & QR Codes”.":
    "“Edit layout”과 테이블 QR 코드는 “Floor Plan & QR Codes” 권한이 있는 사람에게만 보입니다.",
  "The guests want to sit somewhere else. What happens to their order?":
    "고객이 자리를 옮기고 싶어 합니다. 주문은 어떻게 되나요?",
  "It moves with them. Touch their table, press “Move”, touch the new table and press “Confirm Move”. In the order itself, “Move Table” does the same.":
    "주문도 함께 옮겨집니다. 고객의 테이블을 누르고 “Move”를 누른 다음 새 테이블을 누르고 확인하세요. 주문 화면의 “Move Table”도 같은 일을 합니다.",
  "Orders (POS) & Payments": "주문(POS)과 결제",
  "Service & POS": "서비스 및 POS",
  "Open Orders": "주문 화면 열기",
  "The till. Here you put dishes on an order, send them to the kitchen and take the money, for guests at a table as well as for takeaway and delivery.":
    "계산대입니다. 요리를 주문에 담아 주방으로 보내고 돈을 받습니다. 테이블 고객은 물론 포장과 배달 주문도 여기서 처리합니다.",
  "The till during a happy hour: dishes on the left, the order on the right.":
    "해피아워 중인 계산대: 왼쪽에 요리, 오른쪽에 주문이 있습니다.",
  "1. Start an order": "1. 주문 시작하기",
  "Press “New” and choose “Dine-in”, “Takeaway” or “Delivery”. For dine-in, pick the table.":
    "“New”를 누르고 “Dine-in”, “Takeaway”, “Delivery” 중에서 고르세요. 매장 식사라면 테이블도 고릅니다.",
  "2. Touch the dishes": "2. 요리 누르기",
  "Each touch adds one. A dish with choices, such as a size, asks first: choose, then press “Add to ticket”. Touch a line of the order to change its number or add a note.":
    "한 번 누를 때마다 하나씩 담깁니다. 크기처럼 고를 것이 있는 요리는 먼저 묻습니다. 고른 뒤 “Add to ticket”을 누르세요. 주문의 줄을 누르면 수량을 바꾸거나 메모를 남길 수 있습니다.",
  "3. Send it, then take the money": "3. 주방으로 보내고 돈 받기",
  "“Send to kitchen” starts the cooking. When the guests want to pay, press “Pay”, choose cash, card or UPI, and press “Charge”. Bills can be split there, too.":
    "“Send to kitchen”을 누르면 조리가 시작됩니다. 고객이 계산하려 하면 “Pay”를 누르고 현금, 카드, UPI 중에서 고른 뒤 “Charge”를 누르세요. 나누어 계산할 수도 있습니다.",
  "Leaving a shared till? “Lock screen” under “Tools” keeps it closed until somebody types their PIN.":
    "함께 쓰는 계산대를 떠나시나요? “Tools” 안의 “Lock screen”을 누르면 누군가 PIN을 입력할 때까지 잠깁니다.",
  "“Switch PIN” hands the till to a colleague without signing out.":
    "“Switch PIN”을 누르면 로그아웃하지 않고 동료에게 계산대를 넘길 수 있습니다.",
  "Who may take a dish off after it went to the kitchen?":
    "주방으로 보낸 요리는 누가 뺄 수 있나요?",
  "Whoever has the right to void. Everybody else presses “Manager PIN Approval”, and a manager types their PIN.":
    "취소 권한이 있는 사람입니다. 다른 직원은 “Manager PIN Approval”을 누르고, 매니저가 자신의 PIN을 입력합니다.",
  "Kitchen & Bar Display (KDS)": "주방 및 바 화면(KDS)",
  "Kitchen & Bar": "주방 및 바",
  "Open Kitchen": "주방 화면 열기",
  "This screen takes the place of paper tickets. Each order appears by itself, the oldest first, and turns from on time to late as it waits.":
    "이 화면이 종이 주문서를 대신합니다. 주문은 저절로 나타나고 오래된 것이 먼저 나옵니다. 기다리는 시간이 길어지면 정상에서 지연으로 바뀝니다.",
  "Late tickets stand on top, so the next one to cook is always the first.":
    "늦은 주문서가 맨 위에 있으므로 다음에 조리할 것이 항상 첫 번째입니다.",
  "1. Choose your station": "1. 내 스테이션 고르기",
  "The row at the top has one button for each station, such as the hot kitchen or the bar. You then see only what is cooked there. “All stations” shows everything.":
    "맨 위 줄에는 핫 키친이나 바처럼 스테이션마다 버튼이 있습니다. 누르면 그곳에서 조리하는 것만 보입니다. “All stations”는 모두 보여 줍니다.",
  "2. Start, then hand out": "2. 시작하고 내보내기",
  "Press “Start ticket” when you begin and “Ready” when the food stands at the pass. Pressed too early? Find it under “Completed” and press “Recall”.":
    "조리를 시작할 때 “Start ticket”, 음식이 나갈 준비가 되면 “Ready”를 누르세요. 너무 일찍 눌렀다면 “Completed”에서 찾아 “Recall”을 누르세요.",
  "3. Say when something has run out": "3. 떨어진 요리 알리기",
  "On the till, “Mark 86” beside a dish takes it off sale at once, for waiters and for guests who order by phone. On the Menu screen it is the switch beside the dish.":
    "계산대에서 요리 옆의 “Mark 86”을 누르면 홀 직원과 휴대폰으로 주문하는 고객 모두에게 바로 판매가 중지됩니다. 메뉴 화면에서는 요리 옆의 스위치를 끄면 됩니다.",
  "After how many minutes a ticket counts as due soon or late is set in Settings → Kitchen & Service → Kitchen screen timing & sounds.":
    "몇 분이 지나면 주의나 지연으로 볼지는 “Settings → Kitchen & Service → Kitchen screen timing & sounds”에서 정합니다.",
  "How does the waiter learn that a dish is ready?": "요리가 준비된 것을 홀 직원은 어떻게 아나요?",
  "At once and by itself: it shows above the tables, in the order on the till, and on the waiter's Today screen.":
    "바로, 저절로 압니다. 테이블 화면 위쪽, 계산대의 주문, 홀 직원의 오늘 화면에 표시됩니다.",
  "Bookings, Register & Guests": "예약, 방문 기록, 고객",
  "Reception & Guest Ops": "안내 및 고객 응대",
  "Open Bookings": "예약 화면 열기",
  "Everything about guests before they sit and after they leave: reservations, people at the door, and what they thought of the evening.":
    "고객이 앉기 전과 떠난 뒤의 모든 일입니다. 예약, 입구의 손님, 그리고 그날 저녁에 대한 의견을 다룹니다.",
  "1. Note who is coming": "1. 올 손님 적어 두기",
  "2. Remind them": "2. 미리 알리기",
  "3. Follow up a bad evening": "3. 아쉬웠던 저녁 챙기기",
  "Guests get marketing only when they have agreed to it. Nobody is ever added by default.":
    "마케팅은 동의한 고객에게만 보냅니다. 자동으로 추가되는 고객은 없습니다.",
  "Where do I set up the e-mail that reminders are sent with?":
    "알림을 보내는 이메일은 어디에서 설정하나요?",
  "In Settings → Modules & Integrations → Email sending.":
    "“Settings → Modules & Integrations → Email sending”에서 설정합니다.",
  "Valet Parking": "발레파킹",
  "Guest Arrival & Departure": "고객의 도착과 출발",
  "Open Valet": "발레파킹 화면 열기",
  "Keeps track of every car from the moment its key is handed over until it drives away.":
    "열쇠를 받은 순간부터 차가 떠날 때까지 모든 차를 기록합니다.",
  "1. Take the car in": "1. 차 맡기",
  "2. Record its condition": "2. 차 상태 기록하기",
  "Photos of scratches that were there before protect the guest and you.":
    "이미 있던 흠집을 사진으로 남기면 고객과 매장 모두를 지킬 수 있습니다.",
  "3. Bring it back": "3. 차 돌려주기",
  "Zones and bays are set in Settings → Guest Experience → Valet zones & bays.":
    "구역과 자리는 “Settings → Guest Experience → Valet zones & bays”에서 정합니다.",
  "We send no SMS. How does a guest ask for the car?":
    "문자를 보내지 않습니다. 고객은 어떻게 차를 찾나요?",
  "By scanning the QR code on the printed claim tag.": "인쇄된 보관증의 QR 코드를 찍으면 됩니다.",
  "Cash Drawer & Z-Reports": "현금 서랍과 Z 보고서",
  "Cashier & Finance": "계산 및 재무",
  "Open Cash": "현금 화면 열기",
  "Shows how much cash should be in the drawer at any moment, and closes the day with a report that nobody can change afterwards.":
    "지금 서랍에 현금이 얼마 있어야 하는지 언제든 보여 주고, 나중에 아무도 바꿀 수 없는 보고서로 하루를 마감합니다.",
  "What should be in the drawer, and where it came from.":
    "서랍에 있어야 할 금액과 그 돈이 들어온 곳입니다.",
  "1. Start the day": "1. 하루 시작하기",
  "Count the change that is in the drawer, type the amount and press “Open Drawer / Account”.":
    "서랍에 있는 거스름돈을 세어 금액을 입력하고 “Open Drawer / Account”를 누르세요.",
  "2. Note what goes in and out": "2. 들어오고 나가는 돈 적기",
  "Money you add is a “Pay in”, money you take for an errand a “Pay out”, and notes that go to the safe are a “Safe drop”. Cash from guests counts by itself.":
    "넣은 돈은 “Pay in”, 심부름 등에 꺼낸 돈은 “Pay out”, 금고로 옮긴 돈은 “Safe drop”입니다. 고객에게 받은 현금은 저절로 계산됩니다.",
  "3. Count and close": "3. 세고 마감하기",
  "In the evening press “Close the day”, type what you counted and press “Close & lock the day”. You see at once whether it is balanced, short or over. This is the Z-report.":
    "저녁에 “Close the day”를 누르고 센 금액을 입력한 뒤 “Close & lock the day”를 누르세요. 맞는지, 모자라는지, 남는지 바로 알 수 있습니다. 이것이 Z 보고서입니다.",
  "The Today screen warns you while guests are paying and no drawer is open.":
    "고객이 계산하는데 열린 서랍이 없으면 오늘 화면이 알려 줍니다.",
  "Can I still see last month's reports?": "지난달 보고서도 볼 수 있나요?",
  "Yes. Closed days are kept for good. They stand under “Previous days”: touch one to open its report.":
    "네. 마감한 날은 계속 보관됩니다. “Previous days” 아래에서 하루를 누르면 보고서가 열립니다.",
  "Menu, Offers & Stock": "메뉴, 할인, 재고",
  "Catalog & Promotions": "상품 및 행사",
  "Open Menu": "메뉴 화면 열기",
  "What you sell, at what price, and what goes into it. A change here shows at once on the till and on the phones of your guests.":
    "무엇을 얼마에 팔고 무엇이 들어가는지 정합니다. 여기서 바꾸면 계산대와 고객의 휴대폰에 바로 나타납니다.",
  "Each dish with its price and the switch that takes it off sale.":
    "요리마다 가격과 판매를 멈추는 스위치가 있습니다.",
  "1. Add your dishes": "1. 요리 추가하기",
  "Press “Add dish”, give it a name, a price and a category, and press “Add to menu”. Touch a dish to change it. New categories are made under “Categories”.":
    "“Add dish”를 누르고 이름, 가격, 카테고리를 정한 뒤 “Add to menu”를 누르세요. 요리를 누르면 고칠 수 있습니다. 새 카테고리는 “Categories”에서 만듭니다.",
  "2. Make an offer": "2. 할인 만들기",
  "On the Offers screen, “Coupons” are codes that guests name, and “Offers & Happy Hours” lower prices by themselves at the times you choose.":
    "할인 화면에서 “Coupons”는 고객이 말하는 코드이고, “Offers & Happy Hours”는 정한 시간에 저절로 가격을 낮춥니다.",
  "3. Part of a brand? Look for the HQ badge": "3. 브랜드 소속이라면 본사 표시 확인하기",
  "In a franchise outlet a badge shows what the head office decides. What has none is yours to change.":
    "가맹점에서는 본사가 정하는 항목에 표시가 붙습니다. 표시가 없는 것은 직접 바꿀 수 있습니다.",
  "Dishes take their ingredients off the stock when you switch that on in Settings → Modules & Integrations → Stock & inventory.":
    "요리를 팔 때 재료가 재고에서 빠지게 하려면 “Settings → Modules & Integrations → Stock & inventory”에서 켜세요.",
  "Two happy hours run at the same time. Which one counts?":
    "해피아워 두 개가 겹치면 어느 것이 적용되나요?",
  "The one with the higher discount. When overlapping offers are allowed in the settings, a dish gets one discount after the other.":
    "할인이 더 큰 쪽입니다. 설정에서 할인 중복을 허용하면 두 할인이 차례로 적용됩니다.",
  "Staff, Roles & Payroll": "직원, 역할, 급여",
  "Team & Access": "팀 및 권한",
  "Open Staff": "직원 화면 열기",
  "Who works for you, when, what they may do in the system, and what they are paid for it.":
    "누가 언제 일하는지, 시스템에서 무엇을 할 수 있는지, 얼마를 받는지 관리합니다.",
  "1. Add your people": "1. 직원 추가하기",
  "Under “Staff Directory” press “Add staff”. Give each person a name, a role and a 4-digit PIN of their own. With the PIN they take over a shared till.":
    "“Staff Directory”에서 “Add staff”를 누르세요. 직원마다 이름, 역할, 자기만의 4자리 PIN을 정합니다. PIN으로 함께 쓰는 계산대를 넘겨받습니다.",
  "2. Decide what each role may do": "2. 역할마다 할 수 있는 일 정하기",
  "Settings → Staff & Access → Role permissions has a list for waiters, cashiers, the kitchen and so on. Tick what they need and press “Save Template”.":
    "“Settings → Staff & Access → Role permissions”에 홀 직원, 계산 담당, 주방 등의 목록이 있습니다. 필요한 것에 표시하고 “Save Template”을 누르세요.",
  "3. Hours become wages": "3. 근무 시간으로 급여 계산하기",
  "People clock in on their own phones. “Hours & Pay” shows their time. On the Payroll screen, “New payroll run” makes the payslips from it.":
    "직원은 자기 휴대폰으로 출근을 기록합니다. “Hours & Pay”에서 근무 시간을 볼 수 있고, 급여 화면의 “New payroll run”이 그것으로 급여 명세서를 만듭니다.",
  "Everybody has a screen of their own, “Myself”, with their shifts, leave and payslips. Nobody else's are shown there.":
    "누구나 자기 화면 “Myself”에서 근무표, 휴가, 급여 명세서를 볼 수 있습니다. 다른 사람의 것은 보이지 않습니다.",
  "Do I have to give myself rights as the owner?": "주인인 저에게도 권한을 줘야 하나요?",
  "No. Owners may do everything in their restaurant from the start.":
    "아닙니다. 주인은 처음부터 자기 매장의 모든 일을 할 수 있습니다.",
  "Franchise HQ & Brand Portal": "프랜차이즈 본사와 브랜드 포털",
  "Multi-Outlet Governance": "여러 매장 관리",
  "Open Franchise": "프랜차이즈 화면 열기",
  "For brands with several outlets: the head office sets the rules, and each outlet orders its supplies and settles its fees.":
    "매장이 여러 개인 브랜드를 위한 화면입니다. 본사가 규칙을 정하고, 매장은 물품을 주문하고 가맹비를 냅니다.",
  "1. Find your way around the head office": "1. 본사 화면 둘러보기",
  "2. Rules for all, exceptions for one": "2. 모두의 규칙, 한 매장의 예외",
  "3. What an outlet sees": "3. 매장이 보는 것",
  "Its own portal, with its orders for supplies, its invoices and its audits.":
    "물품 주문, 청구서, 점검 결과가 있는 자기 매장의 포털을 봅니다.",
  "A single restaurant becomes a brand in Settings → Advanced → Account & franchise conversion.":
    "매장 하나를 브랜드로 바꾸려면 “Settings → Advanced → Account & franchise conversion”으로 가세요.",
  "Can one franchisee see the figures of another?": "가맹점주가 다른 가맹점의 수치를 볼 수 있나요?",
  "No. Each one sees only their own outlets.": "아닙니다. 누구나 자기 매장만 봅니다.",
  "Settings Centre & Workflows": "설정과 업무 흐름",
  "Configuration & Audit Trail": "설정 및 변경 기록",
  "Open Settings": "설정 화면 열기",
  "Everything about your restaurant that can be set, in eight groups. You don't have to know where something is: say what you want.":
    "매장에서 정할 수 있는 모든 것이 여덟 묶음으로 나뉘어 있습니다. 어디 있는지 몰라도 됩니다. 원하는 것을 말하세요.",
  "1. Type what you want to change": "1. 바꾸고 싶은 것 입력하기",
  "Write it in plain words under “Find or adjust a setting”, such as “late orders”. Ctrl+K (Cmd+K on a Mac) does the same from any screen.":
    "“Find or adjust a setting” 아래에 “late orders”처럼 쉬운 말로 적으세요. 어느 화면에서든 Ctrl+K(Mac은 Cmd+K)도 같은 일을 합니다.",
  "2. Change it without fear": "2. 걱정 없이 바꾸기",
  "Only what you changed is saved. Settings → Advanced → Change history keeps who changed what and when, and “Restore previous value” takes it back.":
    "바꾼 것만 저장됩니다. “Settings → Advanced → Change history”에 누가 무엇을 언제 바꿨는지 남고, “Restore previous value”를 누르면 되돌릴 수 있습니다.",
  "Settings that need an account elsewhere, such as card payments or SMS, show whether they are connected.":
    "카드 결제나 문자처럼 외부 계정이 필요한 설정은 연결 상태를 보여 줍니다.",
  "A colleague is changing other settings at the same time. Do we overwrite each other?":
    "동료가 동시에 다른 설정을 바꾸고 있습니다. 서로 덮어쓰게 되나요?",
  "No. A save touches its own area and nothing else.":
    "아닙니다. 저장은 그 항목만 바꾸고 다른 것은 건드리지 않습니다.",
  "Guests & Reviews": "고객 및 리뷰",
  "Regulars & Feedback": "단골과 의견",
  "Who comes to you, how often, and what they thought of it. The waiting list for people without a booking is here, too.":
    "누가 얼마나 자주 오는지, 어떻게 느꼈는지 보여 줍니다. 예약 없이 온 고객의 대기 명단도 여기에 있습니다.",
  "1. Find a guest": "1. 고객 찾기",
  "“All Guests” finds people by name, phone number or e-mail. “Quick Add” notes somebody new.":
    "“All Guests”에서 이름, 전화번호, 이메일로 찾습니다. 새 고객은 “Quick Add”로 등록합니다.",
  "2. Keep the queue in order": "2. 대기 순서 지키기",
  "When every table is taken, “Walk-in Waitlist” keeps who came first and how long you told them it would take.":
    "자리가 모두 찼을 때 “Walk-in Waitlist”가 누가 먼저 왔는지, 몇 분을 안내했는지 기억합니다.",
  "3. Answer reviews": "3. 리뷰에 답하기",
  "Under “Reviews & Recovery” low ratings stand out until somebody has taken care of them. Press “Respond & Notes”, write the answer, read it once more, then press “Approve reply”.":
    "“Reviews & Recovery”에서 낮은 평점은 누군가 처리할 때까지 눈에 띄게 남습니다. “Respond & Notes”를 누르고 답글을 쓴 다음 다시 읽고 “Approve reply”를 누르세요.",
  "Points and visits count by themselves when a bill names its guest.":
    "계산서에 고객이 지정되어 있으면 포인트와 방문 횟수가 저절로 쌓입니다.",
  "Can other restaurants see my guests?": "다른 매장이 우리 고객을 볼 수 있나요?",
  "What somebody ordered and spent with you stays with you.":
    "고객이 우리 매장에서 주문하고 쓴 내역은 우리 매장에만 남습니다.",
  "Online Store & Order Terminal": "온라인 스토어 및 주문 단말기",
  "Guests Order Themselves": "고객이 직접 주문",
  "Open Online Store": "온라인 스토어 열기",
  "Guests order and pay by themselves: at home in your online store, or at a tablet on your counter. Their orders reach the kitchen like all others.":
    "고객이 집에서는 온라인 스토어로, 매장에서는 카운터의 태블릿으로 직접 주문하고 결제합니다. 주문은 다른 주문과 똑같이 주방에 전달됩니다.",
  "1. Say how guests pay": "1. 결제 방법 정하기",
  "Orders from outside are paid before they are cooked. Add your UPI ID or a payment gateway in Settings → Sales & Payments first.":
    "외부 주문은 조리 전에 결제합니다. 먼저 Settings → Sales & Payments에서 UPI ID나 결제 대행사를 등록하세요.",
  "2. Share the address of your store": "2. 스토어 주소 알리기",
  "Switch on “Commission-free direct online ordering link”. “Copy Link” takes its address to your website, and its QR code fits on flyers and bags.":
    "“Commission-free direct online ordering link”를 켭니다. “Copy Link”로 주소를 복사해 홈페이지에 넣고, QR 코드는 전단지나 포장 봉투에 인쇄하세요.",
  "3. Turn a tablet into a terminal": "3. 태블릿을 단말기로 바꾸기",
  "On the tablet itself, open Settings → Guest Experience → Self-service order terminal and press “Convert Device to Order Terminal”. Guests then see nothing but your menu.":
    "그 태블릿에서 Settings → Guest Experience → Self-service order terminal을 열고 “Convert Device to Order Terminal”을 누르세요. 그 뒤로 고객에게는 메뉴만 보입니다.",
  "A dish that is sold out disappears from the store and the terminal at once.":
    "품절된 요리는 스토어와 단말기에서 바로 주문할 수 없게 됩니다.",
  "How do I get the tablet back?": "태블릿을 원래대로 되돌리려면 어떻게 하나요?",
  "Staff leave the terminal with their PIN.":
    "직원이 PIN을 입력하면 단말기 모드에서 나올 수 있습니다.",
  "Delivery Partners": "배달 파트너",
  "Orders From Delivery Apps": "배달 앱 주문",
  "Open Partners": "파트너 열기",
  "Orders from delivery apps arrive on your own till and in your kitchen, so nobody has to type them again.":
    "배달 앱 주문이 매장 포스와 주방으로 바로 들어오므로 다시 입력할 필요가 없습니다.",
  "1. Connect your account": "1. 계정 연결하기",
  "Switch the partner on, type the keys that it gave you, and press “Save Integrations”. The button that begins with “Verify” says whether they work.":
    "파트너를 켜고 받은 키를 입력한 뒤 “Save Integrations”를 누릅니다. ⚡ 버튼을 누르면 키가 맞는지 알려 줍니다.",
  "2. Send your menu": "2. 메뉴 보내기",
  "“Push Live Menu & Taxes” sends it through the hub to all apps, which then sell what you sell, at your prices. Send it again after you change many dishes.":
    "“Push Live Menu & Taxes”를 누르면 허브를 통해 모든 앱으로 보내집니다. 그러면 앱에서도 같은 메뉴를 같은 가격으로 팝니다. 메뉴를 많이 바꾼 뒤에는 다시 보내세요.",
  "3. Pause when the kitchen is full": "3. 주방이 바쁘면 잠시 멈추기",
  "“Pause Online Orders” stops new ones; those that you have accepted go on. “Resume Online Orders” opens again.":
    "“Pause Online Orders”를 누르면 새 주문이 들어오지 않고, 이미 받은 주문은 그대로 진행됩니다. “Resume Online Orders”로 다시 엽니다.",
  "Send the menu again when a dish has run out, and the partner stops selling it.":
    "요리가 품절되면 메뉴를 다시 보내세요. 그러면 파트너 앱에서도 판매가 중지됩니다.",
  "Where do these orders show?": "이 주문은 어디에 보이나요?",
  "On the Orders screen and in the kitchen, marked with the partner's name.":
    "주문 화면과 주방에 파트너 이름과 함께 표시됩니다.",
  "Daily Goods Market": "식자재 마켓",
  "Buy & Sell Supplies": "식자재 구매와 판매",
  "Open Market": "마켓 열기",
  "Vegetables, dairy, spices and packaging straight from suppliers. You order from several of them in one go, and you can sell here yourself.":
    "채소, 유제품, 향신료, 포장재를 공급업체에서 바로 삽니다. 여러 업체에 한 번에 주문할 수 있고, 직접 판매할 수도 있습니다.",
  "1. Fill your cart": "1. 장바구니 채우기",
  "Under “Shop the Market” add what you need, then touch the cart. It shows what each supplier charges for the delivery before you order.":
    "“Shop the Market”에서 필요한 물건을 담고 장바구니를 누르세요. 주문하기 전에 업체별 배송비를 볼 수 있습니다.",
  "2. Follow your orders": "2. 주문 확인하기",
  "“My Orders” shows what is packed, what is on its way and its tracking number.":
    "“My Orders”에서 포장된 것, 배송 중인 것, 운송장 번호를 볼 수 있습니다.",
  "3. Sell your own goods": "3. 내 상품 팔기",
  "Apply under “Seller Portal”. Once you are approved, “Add New Product” puts your goods on sale, and orders wait there to be packed.":
    "“Seller Portal”에서 신청하세요. 승인되면 “Add New Product”로 상품을 올리고, 들어온 주문을 그곳에서 포장 처리합니다.",
  "Anybody may look around. To order, sign in.":
    "누구나 둘러볼 수 있습니다. 주문하려면 로그인하세요.",
  "I don't see the seller portal. Why?": "판매자 포털이 보이지 않아요. 왜 그런가요?",
  "Your role doesn't include selling. An owner can add it to your profile.":
    "맡은 역할에 판매 권한이 없습니다. 매장 주인이 프로필에 추가할 수 있습니다.",
  "Equipment & Ad Market": "장비 및 광고 마켓",
  "Used Equipment & Promotion": "중고 장비와 홍보",
  "Open Placements": "광고 마켓 열기",
  "Buy and sell ovens, fridges and furniture among restaurants, and book places where other restaurants' guests see your advertisement.":
    "매장끼리 오븐, 냉장고, 가구를 사고팔고, 다른 매장 고객에게 보이는 광고 자리를 예약합니다.",
  "1. Buy or bid": "1. 구매하거나 입찰하기",
  "“Equipment & Auctions” has goods at a fixed price and auctions. Name the most that you would pay and press “Place Bid”.":
    "“Equipment & Auctions”에는 정가 상품과 경매가 있습니다. 낼 수 있는 최고 금액을 적고 “Place Bid”를 누르세요.",
  "2. Sell what you no longer need": "2. 안 쓰는 물건 팔기",
  "The button beside the search posts your own item. Photos and an honest description sell it faster.":
    "검색창 옆 버튼으로 내 물건을 올립니다. 사진과 솔직한 설명이 있으면 더 빨리 팔립니다.",
  "3. Book an advertisement": "3. 광고 예약하기",
  "Under “Ad Placements” choose a place, write your text and pay. “My Ads” shows whether it has been approved and how long it runs.":
    "“Ad Placements”에서 자리를 고르고 문구를 쓴 뒤 결제하세요. “My Ads”에서 승인 여부와 게재 기간을 볼 수 있습니다.",
  "Buyer and seller of an item settle the payment between themselves.":
    "물건값은 구매자와 판매자가 직접 주고받습니다.",
  "Somebody bid more than I did. Can I still win?":
    "다른 사람이 더 높은 금액을 불렀어요. 아직 낙찰받을 수 있나요?",
  "Yes. Until the auction ends you can bid again.":
    "네. 경매가 끝날 때까지 다시 입찰할 수 있습니다.",
  Support: "지원",
  "Questions & Problems": "질문과 문제",
  "Something doesn't work, or you have a wish? Write to the people who run the platform, and read their answers here.":
    "잘 안 되는 것이 있거나 바라는 점이 있나요? 플랫폼 운영자에게 알리고 답변을 여기서 읽으세요.",
  "1. Show what you see": "1. 보이는 화면 알리기",
  "A picture of the screen says more than words. You can take it from the screen on which the problem is.":
    "화면 사진이 말보다 많은 것을 알려 줍니다. 문제가 생긴 화면에서 바로 찍을 수 있습니다.",
  "2. Follow your ticket": "2. 문의 진행 확인하기",
  "“My Tickets” shows what has been answered. Open one to write back.":
    "“My Tickets”에서 답변이 온 문의를 볼 수 있습니다. 열어서 다시 글을 쓸 수 있습니다.",
  "3. Say whether it helped": "3. 도움이 되었는지 알리기",
  "Close the ticket when all is well. If the problem comes back, open it again.":
    "해결되면 문의를 닫으세요. 문제가 다시 생기면 다시 열 수 있습니다.",
  "Never write passwords or card numbers into a ticket.":
    "문의에 비밀번호나 카드 번호를 절대 적지 마세요.",
  "Who can read my ticket?": "제 문의는 누가 읽나요?",
  "The platform's support team, and the managers of your restaurant.":
    "플랫폼 지원팀과 우리 매장 매니저가 읽을 수 있습니다.",
  "Platform Console": "플랫폼 콘솔",
  "For the Platform's Operators": "플랫폼 운영자용",
  "Open Console": "콘솔 열기",
  "Everything that concerns all restaurants at once: their accounts, the money they owe and receive, the markets, and the system itself.":
    "모든 매장에 공통된 일을 다룹니다. 매장 계정, 주고받을 돈, 마켓, 그리고 시스템 자체입니다.",
  "1. Look after your customers": "1. 고객 매장 돌보기",
  "“Customers → Restaurants & Staff” creates restaurants, outlets and their people, and gives out new passwords. “Overview → Audit Trail” tells who changed what.":
    "“Customers → Restaurants & Staff”에서 매장, 지점, 직원을 만들고 새 비밀번호를 줍니다. “Overview → Audit Trail”은 누가 무엇을 바꿨는지 알려 줍니다.",
  "2. Confirm the money": "2. 입금 확인하기",
  "Payments by UPI wait under “Money → Payment Confirmations”. Compare the reference number with your bank's before you confirm.":
    "UPI 결제는 “Money → Payment Confirmations”에서 확인을 기다립니다. 확인하기 전에 참조 번호를 은행 내역과 비교하세요.",
  "3. Keep the system healthy": "3. 시스템 관리하기",
  "“System → Global Modules” switches parts off for everybody. “System → Email, Branding & Database” has the mail server and the backups.":
    "“System → Global Modules”에서 기능을 모든 매장에서 끌 수 있습니다. “System → Email, Branding & Database”에는 메일 서버와 백업이 있습니다.",
  "Make a backup before each update, and keep a copy on another computer.":
    "업데이트 전마다 백업하고, 사본을 다른 컴퓨터에도 보관하세요.",
  "What happens to a restaurant's data when I switch a module off?":
    "모듈을 끄면 매장 데이터는 어떻게 되나요?",
  "It stays. Switch the module on again, and everything is there.":
    "그대로 남습니다. 모듈을 다시 켜면 모두 그대로 있습니다.",
  "“New Booking” notes the name, the time and the number of people. Who comes without one is entered on the Register screen.":
    "“New Booking”에 이름, 시간, 인원을 적습니다. 예약 없이 온 고객은 방문 기록 화면에 입력합니다.",
  "A reminder before the visit saves you an empty table. Press “Manage” beside the booking, then “Reminders & Details”: it goes out by SMS or e-mail.":
    "방문 전에 알려 주면 빈자리가 생기지 않습니다. 예약 옆의 “Manage”를 누르고 “Reminders & Details”를 누르면 문자나 이메일로 나갑니다.",
  "Low ratings wait under “Reviews & Recovery” on the Guests screen until somebody has spoken to the guest.":
    "낮은 평점은 누군가 고객과 이야기할 때까지 고객 화면의 “Reviews & Recovery”에 남아 있습니다.",
  "Press “Park car”, type the number plate and choose the bay. The guest gets a tag, on paper or on his phone.":
    "“Park car”을 누르고 차량 번호를 입력한 뒤 주차 칸을 고릅니다. 고객은 종이나 휴대폰으로 보관표를 받습니다.",
  "When the guest calls for the car, the board says so on every device. Press “Dispatch runner”, then “Mark ready at door”, and “Deliver keys” at the end.":
    "고객이 차를 부르면 모든 기기의 현황판에 표시됩니다. “Dispatch runner”, “Mark ready at door”를 차례로 누르고 마지막에 “Deliver keys”를 누르세요.",
  "“Business Health” shows how all outlets are doing. Menu, supplies, standards and finance each have an area of their own.":
    "“Business Health”는 모든 지점의 상태를 보여 줍니다. 메뉴, 식자재, 운영 기준, 재무는 각각 따로 있습니다.",
  "A rule of the chain holds everywhere. An outlet asks for an exception with “Request override”, and the head office decides.":
    "체인 규칙은 모든 지점에 적용됩니다. 지점은 “Request override”로 예외를 요청하고 본사가 결정합니다.",
  "Open Guests": "고객 화면 열기",
  "Open Support": "지원 열기",
  "What your guests see: your menu, your prices, and no app in between.":
    "손님이 보는 화면입니다. 우리 메뉴와 가격이 다른 앱을 거치지 않고 그대로 나옵니다.",
  "Each partner has its own switch and its own keys.": "파트너마다 스위치와 키가 따로 있습니다.",
  "Your tickets, those that wait for an answer first.":
    "내 문의 목록입니다. 답변을 기다리는 것이 먼저 나옵니다.",
  "What the restaurants take, what the platform earns, and what waits for you.":
    "레스토랑 매출과 플랫폼 수입, 그리고 처리할 일이 나옵니다.",
};
