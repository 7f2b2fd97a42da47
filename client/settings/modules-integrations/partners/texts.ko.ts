/**
 * Maps the same English sentences as the Hindi table to Korean, again with the exact English text
 * as the key. Both tables have to gain, lose or rename a key together, or one language falls
 * behind. The placeholders {x}, {x2} and {t} must appear in a value under the same names as in its
 * key, but their place follows Korean word order: "Auto-Accept Incoming {x} Orders" with Swiggy
 * becomes "Swiggy 주문 자동 수락". Keys that contain double quotes are written in single quotes, and a
 * duplicate key is a compile error.
 */
export const TEXTS = {
  "Accept and track Zomato Dining bookings with Gold offers.":
    "Gold 혜택이 붙은 Zomato Dining 예약을 받고 관리합니다.",
  "Accept Magicpin dining table bookings and sync customer offers.":
    "Magicpin 테이블 예약과 고객 혜택을 받습니다.",
  "Active Dineout Deal / Discount Tag": "진행 중인 Dineout 할인",
  "Auto-Accept Incoming {x} Orders": "{x} 주문 자동 수락",
  "Auto-Accept Incoming Orders": "들어오는 주문 자동 수락",
  'Auto-generated — click "Copy & Use" and paste into Magicpin Merchant Portal.':
    '자동 생성됨 — "복사 후 사용"을 누르고 Magicpin Merchant Portal에 붙여 넣으세요.',
  'Auto-generated — click "Copy & Use" and provide this HMAC secret in Zomato Merchant Dashboard.':
    '자동 생성됨 — "복사 후 사용"을 누르고 이 HMAC 비밀 키를 Zomato Merchant Dashboard에 입력하세요.',
  'Auto-generated — click "Copy & Use" and provide this HMAC secret to Swiggy Partner Portal.':
    '자동 생성됨 — "복사 후 사용"을 누르고 이 HMAC 비밀 키를 Swiggy Partner Portal에 입력하세요.',
  "Auto-Register Webhooks": "웹훅 자동 등록",
  "Cannot save enabled {x} integration: {t}": "켜 둔 {x} 연동을 저장할 수 없습니다: {t}",
  "Checking Live API…": "API 확인 중…",
  'Click "Copy & Use" for custom OpenAPI, or paste your Uber Eats Client Secret (X-Uber-Signature).':
    '다른 플랫폼은 "복사 후 사용"을 누르고, Uber Eats는 Client Secret(X-Uber-Signature)을 붙여 넣으세요.',
  "Connect live Swiggy, Zomato, Magicpin & Uber Eats orders, rider tracking, menu sync, and table reservations (Dineout / Zomato Dining).":
    "Swiggy, Zomato, Magicpin, Uber Eats의 주문, 라이더, 메뉴, 테이블 예약(Dineout / Zomato Dining)을 연결합니다.",
  "Connect Uber Eats (https://api.uber.com/v1/eats) or a custom delivery platform through signed JSON webhooks.":
    "Uber Eats(https://api.uber.com/v1/eats)나 다른 배달 플랫폼을 서명된 JSON 웹훅으로 연결합니다.",
  "Connect UrbanPiper and save it first": "먼저 UrbanPiper를 연결하고 저장하세요",
  "Connect UrbanPiper, or enter the address and key of {x}'s own API":
    "UrbanPiper를 연결하거나 {x} API의 주소와 키를 입력하세요",
  "Copied {x} Webhook URL to clipboard!": "{x} 웹훅 주소를 복사했습니다!",
  "Could not save UrbanPiper settings before sync: {t}":
    "보내기 전에 UrbanPiper 설정을 저장하지 못했습니다: {t}",
  "Create the signing secret first, with Copy & Use":
    '먼저 "복사 후 사용"으로 서명 비밀 키를 만드세요',
  "Custom Partner API / Status Callback URL (Defaults to https://api.uber.com/v1/eats/stores)":
    "다른 플랫폼 API / 상태 콜백 URL (비우면 https://api.uber.com/v1/eats/stores)",
  "Custom UrbanPiper API Host (Optional)": "UrbanPiper API 호스트 직접 지정 (선택)",
  "Default Kitchen Prep Time (Mins)": "기본 조리 시간(분)",
  "Default Prep Time (Mins)": "기본 준비 시간(분)",
  "Dineout Outlet ID": "Dineout 매장 ID",
  "Dining Outlet ID": "다이닝 매장 ID",
  "Direct Partner API / Status Callback URL (Leave blank if using UrbanPiper Hub)":
    "파트너 직접 API / 상태 콜백 URL (UrbanPiper 사용 시 비워 두세요)",
  "Direct Partner API Key / Bearer Token (Optional with UrbanPiper)":
    "파트너 직접 API 키 / 토큰 (UrbanPiper 사용 시 선택)",
  "Direct Partner API Key / Token (Optional with UrbanPiper)":
    "파트너 직접 API 키 또는 토큰 (UrbanPiper 사용 시 선택)",
  "Direct Swiggy API Token": "Swiggy 직접 API 토큰",
  "Direct Zomato API Key": "Zomato 직접 API 키",
  Direction: "방향",
  "Directly route order to kitchen stations and signal Magicpin delivery fleet for rider dispatch.":
    "주문을 바로 주방으로 보내고 Magicpin에 라이더를 요청합니다.",
  "Directly route to kitchen stations and acknowledge upstream immediately.":
    "바로 주방 스테이션으로 보내고 즉시 수락을 알립니다.",
  "e.g. Flat 20% Off on Food Bill": "예: 음식값 20% 할인",
  "e.g. Flat 25% Off + 15% Magic Points Cashback": "예: 25% 할인 + 15% Magic Points 적립",
  "e.g. Zomato Gold 1+1 on Food": "예: Zomato Gold 음식 1+1",
  "Enter live {x}": "실제 {x} 입력",
  "Enter the address that the API key of {x} is for": "{x} API 키를 쓸 주소를 입력하세요",
  "Enter the API key of {x} (a stored one holds for its own address only)":
    "{x} API 키를 입력하세요(저장된 키는 원래 주소에만 쓰입니다)",
  "Enter the API key of UrbanPiper (a stored one holds for its own host only)":
    "UrbanPiper API 키를 입력하세요(저장된 키는 원래 호스트에만 쓰입니다)",
  "Enter the API username of UrbanPiper": "UrbanPiper API 사용자 이름을 입력하세요",
  "Enter the id that your restaurant has at {x}": "{x}의 매장 ID를 입력하세요",
  "Enter the store reference of UrbanPiper": "UrbanPiper 매장 참조 ID를 입력하세요",
  "Failed to save aggregator settings: {t}": "배달앱 설정을 저장하지 못했습니다: {t}",
  "Immediately dispatch to kitchen line and acknowledge upstream without requiring manual cashier tap.":
    "직원이 누르지 않아도 바로 주방으로 보내고 수락을 알립니다.",
  "In-Store Live Voucher Redemption": "매장 바우처 사용",
  "Keep it": "유지",
  "Key set {x}": "키 저장됨 {x}",
  "Live aggregator integration settings verified & saved!": "배달앱 연동을 확인하고 저장했습니다!",
  "Live Voucher Verification API URL": "바우처 확인 API 주소",
  "Live Webhook & Partner API Delivery Logs": "웹훅 및 파트너 API 기록",
  "Magicpin Delivery, Dining & Vouchers": "Magicpin 배달, 다이닝 및 바우처",
  "Magicpin Dining & Table Reservations": "Magicpin 다이닝 및 테이블 예약",
  "Magicpin Dining Offer Text": "Magicpin 다이닝 혜택 문구",
  "Magicpin Dining Outlet ID": "Magicpin 다이닝 매장 ID",
  "Magicpin Live API Key": "Magicpin 실제 API 키",
  "Magicpin Merchant Partner": "Magicpin 가맹 파트너",
  "Magicpin Merchant Store ID": "Magicpin 매장 ID",
  "Magicpin Partner API Key": "Magicpin 파트너 API 키",
  "Magicpin Webhook Ingestion URL (Paste into Magicpin Merchant Portal)":
    "Magicpin 웹훅 주소 (Magicpin Merchant Portal에 붙여 넣기)",
  "Menu sync failed: {t}": "메뉴를 보내지 못했습니다: {t}",
  "No aggregator webhook deliveries or outbound API pushes recorded yet for this restaurant.":
    "이 매장은 아직 받거나 보낸 기록이 없습니다.",
  "OAuth Bearer Token / API Key": "OAuth 토큰 / API 키",
  "Official Partner / Webhook": "공식 파트너 / 웹훅",
  "Online Delivery Aggregators & Table Bookings": "배달앱 및 테이블 예약",
  "Online orders are on again at {x}": "{x} 온라인 주문을 다시 받습니다",
  "Online orders are paused at {x}": "{x} 온라인 주문을 중지했습니다",
  "Open Kitchen Display ➔": "주방 화면 열기 ➔",
  "Optional partner Biz ID": "Biz ID(선택)",
  "Partner API / Status Callback URL (Optional with UrbanPiper)":
    "파트너 API / 상태 콜백 URL (UrbanPiper 사용 시 선택)",
  "Pause Online Orders": "온라인 주문 일시 중지",
  "Pausing…": "중지 중…",
  "Processed OK": "정상 처리됨",
  "Push Live Menu & Taxes": "메뉴와 세금 보내기",
  "Pushing Menu…": "메뉴 보내는 중…",
  "Receive live online orders from Zomato, rider telemetry, and table bookings from Zomato Dining / Gold.":
    "Zomato 주문, 라이더 위치, Zomato Dining / Gold 테이블 예약을 받습니다.",
  "Receive live Swiggy delivery orders, rider tracking updates, and Swiggy Dineout table reservations.":
    "Swiggy 배달 주문, 라이더 위치, Swiggy Dineout 테이블 예약을 받습니다.",
  "Receive online delivery orders from Magicpin, accept Magicpin Dining table bookings, and verify live customer vouchers.":
    "Magicpin 배달 주문과 테이블 예약을 받고 고객 바우처를 확인합니다.",
  "Recent inbound webhooks (aggregator-webhook) and outbound kitchen status / menu catalogue pushes.":
    "최근 받은 웹훅(aggregator-webhook)과 보낸 주방 상태 / 메뉴입니다.",
  "Recommended for India Live POS": "인도 실매장에 권장",
  "Ref ID": "참조 ID",
  "Refresh Logs": "기록 새로 고침",
  "Registering…": "등록 중…",
  "Remove stored key": "저장된 키 삭제",
  "Resume Online Orders": "온라인 주문 다시 받기",
  "Resuming…": "다시 여는 중…",
  "Save Integrations": "연동 저장",
  'Sent as header "x_api_token" in UrbanPiper Atlas → Webhooks (or auto-registered below).':
    'UrbanPiper Atlas → Webhooks에서 "x_api_token" 헤더로 전송됩니다(아래에서 자동 등록 가능).',
  "Store / Branch UUID": "매장 / 지점 UUID",
  "Store Reference ID (Location ID)": "매장 참조 ID (Location ID)",
  "Store status update failed: {t}": "영업 상태를 바꾸지 못했습니다: {t}",
  "Swiggy & Zomato require certified middleware (UrbanPiper Atlas/Hub) for independent restaurants to sync live menus, 86 stock toggles, rider tracking, and kitchen status updates.":
    "개별 매장은 공인 서비스(UrbanPiper Atlas/Hub)를 거쳐야 Swiggy·Zomato와 메뉴, 품절, 라이더, 주방 상태를 주고받을 수 있습니다.",
  "Swiggy Delivery & Dineout Partner": "Swiggy 배달 및 Dineout",
  "Swiggy Dineout Table Reservations Integration": "Swiggy Dineout 테이블 예약",
  "Swiggy Outlet / Store ID": "Swiggy 매장 ID",
  "Swiggy Webhook Ingestion URL (Paste into Swiggy Partner Portal)":
    "Swiggy 웹훅 주소 (Swiggy Partner Portal에 붙여 넣기)",
  "Sync dine-in table bookings directly into your Bookings & Floor management view.":
    "테이블 예약이 예약 및 플로어 화면에 바로 표시됩니다.",
  "The address of {x} answers. Whether it knows the key shows with the first order.":
    "{x} 주소가 응답합니다. 키가 맞는지는 첫 주문에서 확인됩니다.",
  "The API address of {x} starts with https://": "{x} API 주소는 https://로 시작합니다",
  "The custom host of UrbanPiper starts with https://": "UrbanPiper 호스트는 https://로 시작합니다",
  "The stored key goes with the next save.": "다음에 저장하면 저장된 키가 삭제됩니다.",
  "The webhook address has changed. Save the settings first.":
    "웹훅 주소가 바뀌었습니다. 먼저 설정을 저장하세요.",
  "Uber Eats / Custom OpenAPI Aggregator": "Uber Eats / 기타 배달 플랫폼",
  "Uber Eats / Custom Webhook Ingestion URL": "Uber Eats / 기타 웹훅 주소",
  "Uber Eats OAuth Token": "Uber Eats OAuth 토큰",
  "Uber Eats Store UUID": "Uber Eats 매장 UUID",
  "UrbanPiper API Key": "UrbanPiper API 키",
  "UrbanPiper API Username": "UrbanPiper API 사용자 이름",
  "UrbanPiper Biz ID (Optional — multi-brand X-UPR-Biz-Id)":
    "UrbanPiper Biz ID (선택 — 여러 브랜드, X-UPR-Biz-Id)",
  "UrbanPiper Hub (Certified Swiggy / Zomato / Magicpin Bridge)":
    "UrbanPiper 허브 (Swiggy / Zomato / Magicpin 공인 연결)",
  "UrbanPiper Live API Key": "UrbanPiper 실제 API 키",
  "UrbanPiper now sends orders and rider updates here":
    "이제 UrbanPiper가 주문과 라이더 소식을 여기로 보냅니다",
  "UrbanPiper Unified Webhook URL (Events: order_placed, order_status_update, rider_status_update · Header: x_api_token)":
    "UrbanPiper 통합 웹훅 주소 (이벤트: order_placed, order_status_update, rider_status_update · 헤더: x_api_token)",
  "Use UrbanPiper's POS sandbox (pos-int.urbanpiper.com) instead of Production":
    "운영 서버 대신 UrbanPiper 테스트 서버(pos-int.urbanpiper.com) 사용",
  "Verification failed: {t}": "확인 실패: {t}",
  "Verifies customer voucher codes at POS checkout against your Live Voucher Verification API URL, webhook-verified Magicpin reservations, or active Marketing coupons (never arbitrary pattern discounts in live mode).":
    "POS 결제 시 고객 바우처를 확인 API, 확인된 Magicpin 예약 또는 진행 중인 쿠폰과 대조합니다(임의 할인 없음).",
  "Verify Magicpin": "Magicpin 확인",
  "Verify Swiggy": "Swiggy 확인",
  "Verify Uber Eats": "Uber Eats 확인",
  "Verify UrbanPiper API": "UrbanPiper API 확인",
  "Verify Zomato": "Zomato 확인",
  "Webhook registration failed: {t}": "웹훅을 등록하지 못했습니다: {t}",
  "Zomato Delivery & Zomato Dining": "Zomato 배달 및 Zomato Dining",
  "Zomato Dining / Gold Offer Text": "Zomato Dining / Gold 혜택 문구",
  "Zomato Dining & Gold Table Bookings": "Zomato Dining 및 Gold 테이블 예약",
  "Zomato For Merchants": "Zomato 가맹점",
  "Zomato Restaurant ID (ResID)": "Zomato 매장 ID (ResID)",
  "Zomato Webhook Ingestion URL (Paste into Zomato Merchant Dashboard)":
    "Zomato 웹훅 주소 (Zomato Merchant Dashboard에 붙여 넣기)",
  "Live Aggregator Webhook & Partner API Mode Active": "실제 파트너 웹훅 및 API 사용 중",
  "All credentials are verified live against UrbanPiper / partner servers. Signed webhooks route real customer orders, rider telemetry, and table reservations directly into POS & KDS (synthetic simulators are disabled).":
    "모든 키는 UrbanPiper / 파트너 서버에서 확인됩니다. 서명된 웹훅으로 실제 주문, 라이더 정보, 테이블 예약이 POS와 KDS에 바로 들어옵니다(시험 주문은 꺼져 있음).",
  "Swiggy Order": "Swiggy 주문",
  "Zomato Order": "Zomato 주문",
  "Magicpin Order": "Magicpin 주문",
  "Dineout Booking": "Dineout 예약",
  "Magicpin Booking": "Magicpin 예약",
  "Booking failed: {t}": "예약 실패: {t}",
  "{x} order incoming! Order ID: {x2}. Check POS and KDS right corner!":
    "{x} 주문이 들어옵니다! 주문 ID: {x2}. POS와 KDS 오른쪽을 확인하세요!",
  "📅 {x} reservation #{x2} received!": "📅 {x} 예약 #{x2} 접수!",
  "📅 {x} reservation #{x2} received! Check Guests tab.":
    "📅 {x} 예약 #{x2} 접수! 손님 탭을 확인하세요.",
  "📅 {x} reservation #{x2} received! Check Bookings & Guests tab.":
    "📅 {x} 예약 #{x2} 접수! 예약 및 손님 탭을 확인하세요.",
  "Instant Order & Reservation Simulation Studio (Demo Mode)": "주문 및 예약 시험 스튜디오 (데모)",
  "Dispatch realistic test orders and table bookings to test your demo kitchen display and POS workflows.":
    "실제와 비슷한 시험 주문과 테이블 예약을 보내 데모 주방 화면과 POS를 시험해 보세요.",
  "Booking…": "예약 중…",
  "{x} order incoming! Order ID: Created. Check POS and KDS right corner!":
    "{x} 주문이 들어옵니다! POS와 KDS 오른쪽을 확인하세요!",
  "📅 {x} reservation # received! Check Guests tab.": "📅 {x} 예약 접수! 손님 탭을 확인하세요.",
  "📅 {x} reservation # received! Check Bookings & Guests tab.":
    "📅 {x} 예약 접수! 예약 및 손님 탭을 확인하세요.",
  "The delivery is no JSON": "JSON 형식이 아닙니다",
  "No address to report to is entered for {x}: use its own app":
    "{x}에 알릴 주소가 없습니다: 파트너 앱을 사용하세요",
  "This order is not known here": "여기에 없는 주문입니다",
  "Nothing here is concerned by this": "여기와 관계없는 알림입니다",
  "Magicpin has not confirmed how this address is asked. Try it with a real voucher before you rely on it.":
    "이 주소에 묻는 방식은 Magicpin이 확인하지 않았습니다. 사용하기 전에 실제 바우처로 시험해 보세요.",
};
