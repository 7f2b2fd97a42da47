/**
 * Holds the Korean wording for the location picker and its address search, keyed by the English
 * text with its emoji and punctuation. The marks {n}, {n2}, {t} and {x} are filled with values and
 * have to appear in the translation under the same names; word order is free, as in "반경 {n}m" for
 * "{n}m radius". The sentence with {x} writes the particle as 은(는), since the right form depends
 * on the final sound of whatever address is inserted. A new text in the picker needs an entry here
 * and in the Hindi table.
 */
export const TEXTS = {
  "(Click anywhere or drag the 📍 pin to adjust)": "(아무 곳이나 누르거나 📍 핀을 끄세요)",
  "{n} meters": "{n}m",
  "{n} meters ({n2} hectares)": "{n}m ({n2}헥타르)",
  "{n}m radius": "반경 {n}m",
  "✓ Clock in and out though gps is enables": "✓ GPS 출퇴근이 켜져 있습니다",
  "📍 Full Address (Saved with Restaurant profile)": "📍 전체 주소 (매장 정보에 저장)",
  "📍 My Location": "📍 내 위치",
  "📝 Use Pin Address": "📝 핀 주소 사용",
  "📡 Locating…": "📡 찾는 중…",
  "🔄 Reverse Geocoding…": "🔄 주소 찾는 중…",
  "🔍 Global Address Lookup (Type to search worldwide)": "🔍 주소 검색 (전 세계)",
  "🔒 Clock in and out is locked. In order to use the clock in and out functions the exact location of the restaurant has to be placed on the map.":
    "🔒 출퇴근이 잠겨 있습니다. 매장의 정확한 위치를 지도에 지정하세요.",
  "🗺️ Pin Location on Map & Geofence Perimeter": "🗺️ 지도 핀 및 출근 구역",
  "Address search service unavailable. Please pin your location on the map manually.":
    "주소 검색을 사용할 수 없습니다. 지도에 직접 핀을 놓으세요.",
  "Allows employees to clock in up to {n} minutes prior to their shift start time (e.g. for apron prep & briefing).":
    "근무 시작 {n}분 전부터 출근할 수 있습니다 (준비·브리핑용).",
  "Boundary Radius:": "구역 반경:",
  Boutique: "소형",
  "Boutique / Cafe": "작은 매장 / 카페",
  "Could not acquire location: {t}": "위치를 찾지 못했습니다: {t}",
  "e.g. 12 Hill Road, Bandra West, Mumbai 400050": "예: 12 Hill Road, Bandra West, Mumbai 400050",
  "Early Clock-In Grace Period (Minutes)": "조기 출근 허용 시간 (분)",
  "Enforce Geofence Boundary on Clock In & Out": "출퇴근 시 매장 구역 확인",
  "Geolocation is not supported by your browser": "이 브라우저는 위치를 지원하지 않습니다",
  "ℹ️ In order to use the clock in and out functions the exact location of the restaurant has to be placed on the map.":
    "출퇴근 기능을 쓰려면 매장의 정확한 위치를 지도에 지정해야 합니다.",
  "If your address is not found in the search lookup, you can place the pin on the map and write or refine your exact address here.":
    "검색에 주소가 없으면 지도에 핀을 놓고 여기에 직접 적으세요.",
  "Large Dining Room": "넓은 홀",
  "Large Venue / Mall": "대형 매장 / 쇼핑몰",
  "Latitude (°N)": "위도 (°N)",
  "Location result": "검색 위치",
  "Longitude (°E)": "경도 (°E)",
  "Mobile & GPS Clock-In Policy Enforcement": "모바일·GPS 출근 규칙",
  "No addresses found. You can click on the map to pin the location and type the address manually.":
    "주소를 찾지 못했습니다. 지도에서 위치를 누르고 주소를 직접 적으세요.",
  "Not pinned yet": "아직 없음",
  "Pinned at {n}, {n2}": "핀 위치: {n}, {n2}",
  "Clock-in works only inside the {n}m perimeter circle. Who leaves it is clocked out automatically while their page is open.":
    "{n}m 반경 안에서만 출근할 수 있습니다. 반경을 벗어나면 페이지가 열려 있는 동안 자동으로 퇴근 처리됩니다.",
  "Require Scheduled Shift for Clock-In (Reject Private Visits)":
    "근무표가 있어야 출근 가능 (개인 방문 제외)",
  Resort: "리조트",
  "Resort / Campus": "리조트 / 단지",
  "Restaurant Pin:": "매장 핀:",
  "Select Matching Location": "맞는 위치 선택",
  "Staff can only clock in automatically within {n}m or record GPS-verified shifts once the restaurant coordinates are pinned.":
    "매장 위치를 지정해야 직원이 {n}m 안에서 출근하거나 GPS 근무를 기록할 수 있습니다.",
  "Standard Restaurant (Default)": "일반 매장 (기본)",
  "Street, landmark, city or postal code, e.g. MG Road Bengaluru, 10117 Berlin":
    "도로명, 건물, 도시 또는 우편번호",
  "When enabled, employees who visit the restaurant outside their scheduled shifts will not be allowed to clock in. Prevents accidental clock-ins during private leisure visits.":
    "근무 시간 외에 매장에 들른 직원은 출근할 수 없습니다. 실수로 출근되는 일을 막습니다.",
  "Browsers tell where a device is only over https, and this address has none. Type the restaurant's address above, or tap its place on the map.":
    "브라우저는 https에서만 기기 위치를 알려 주는데, 이 주소는 https가 아닙니다. 위에 매장 주소를 입력하거나 지도에서 위치를 누르세요.",
  "⚠️ Nobody can clock in on a phone yet": "⚠️ 아직 아무도 휴대폰으로 출근을 기록할 수 없습니다",
  "Phones tell where they are only over https, and {x} has none. So:":
    "휴대폰은 https에서만 위치를 알려 주는데 {x}은(는) https가 아닙니다. 방법은 다음과 같습니다.",
  "Clock people in yourself, with “Manager clock-in override” in the Staff Directory":
    "직원 목록의 ‘관리자 출근 처리’로 직접 출근을 기록하세요",
  "Or switch “Enforce Geofence Boundary on Clock In & Out” off, below":
    "또는 아래에서 지오펜스 제한을 끄세요",
  "Or switch the geofence off in the clock-in location rules":
    "또는 출근 위치 규칙에서 지오펜스를 끄세요",
  "Or give this server an address with https; its README says how":
    "또는 이 서버에 https 주소를 마련하세요. 방법은 README에 있습니다",
};
