/*
 * Works out from the user agent and the navigator object which operating system the page runs on
 * and which direct printer connections the browser offers. The user agent text is reduced to one
 * OS name, which then picks the label and the note and rules out some connections even where the
 * API exists. Nothing is cached, so each call looks at the browser again. The typeof checks let it
 * run where there is no navigator, document or window.
 */
import { isWithoutHttps } from "../core/device/https-only";

export const DEVICES_NEED_HTTPS =
  "This browser reaches printers by USB, Bluetooth or serial cable only over https, and this address has none. Print over the network, with Direct Print Service or with AirPrint.";

/** Why there is no way to a printer on this very device. */
export const whyNoDevices = (otherwise: string) =>
  detectDeviceEnvironment().lacksOnlyHttps ? DEVICES_NEED_HTTPS : otherwise;

export type DeviceOs = "ios" | "android" | "chromeos" | "windows" | "macos" | "linux" | "unknown";

export type DeviceEnvironment = {
  os: DeviceOs;
  osLabel: string;
  isSecureContext: boolean;
  /** This browser reaches printers on a cable or by Bluetooth, but not from a page that came without https. */
  lacksOnlyHttps: boolean;
  supportsWebUsb: boolean;
  supportsWebBluetooth: boolean;
  supportsWebSerial: boolean;
  supportsRawBtAndroid: boolean;
  recommendedNote: string;
};

const OS_LABELS: Record<DeviceOs, string> = {
  ios: "iPad / iPhone (iOS)",
  android: "Android Tablet / Phone",
  chromeos: "Chromebook",
  windows: "Windows PC / POS Terminal",
  macos: "Mac",
  linux: "Linux Terminal",
  unknown: "This Device",
};

const NOTES: Partial<Record<DeviceOs, string>> = {
  ios: "On iPad/iPhone, use LAN/Wi-Fi (Epson ePOS, Star WebPRNT, or AirPrint) — Apple iOS blocks direct browser USB/WebBluetooth.",
  android:
    "On Android tablets, USB (OTG), Bluetooth BLE, RawBT 1-tap print service, and LAN/Wi-Fi are all supported!",
  windows:
    "On Windows POS PCs, Dizodad Print Helper (or QZ Tray) auto-detects LAN :9100 & USB printers reliably.",
};

/** The device this page runs on, as far as printing cares. */
export function detectDeviceEnvironment(userAgent = browserUserAgent()): DeviceEnvironment {
  const os = operatingSystem(userAgent.toLowerCase());
  // Edge and other browsers built on Chromium carry "Chrome/" in their user agent too, so they
  // count here.
  const isChromium = /chrom(e|ium)\//i.test(userAgent);
  // Asks for the API by name, so an API that the browser withholds from a page without https gives
  // false.
  const offers = (api: string) => typeof navigator !== "undefined" && api in navigator;
  return {
    os,
    osLabel: OS_LABELS[os],
    isSecureContext: typeof window === "undefined" || window.isSecureContext,
    lacksOnlyHttps: isWithoutHttps() && isChromium && os !== "ios",
    supportsWebUsb: offers("usb") && os !== "ios",
    supportsWebBluetooth: offers("bluetooth") && os !== "ios",
    supportsWebSerial: offers("serial") && os !== "ios" && os !== "android",
    supportsRawBtAndroid: os === "android",
    recommendedNote:
      NOTES[os] ??
      "LAN/Wi-Fi printers work great across all devices. USB & Bluetooth connect directly from Chrome/Edge.",
  };
}

function browserUserAgent(): string {
  if (typeof navigator === "undefined") return "";
  const { userAgentData } = navigator as { userAgentData?: { platform?: string } };
  // The platform is added so that operatingSystem can match on it as well. It comes from
  // userAgentData, else from navigator.platform, else it is left empty.
  return `${navigator.userAgent} ${userAgentData?.platform || navigator.platform || ""}`;
}

function operatingSystem(agent: string): DeviceOs {
  // An iPad calls itself a Mac, but no Mac has touch events.
  const hasTouch = typeof document !== "undefined" && "ontouchend" in document;
  if (/ipad|iphone|ipod/.test(agent) || (agent.includes("mac") && hasTouch)) return "ios";
  // The order matters. Android agents also contain "Linux", as in "Linux; Android 14", so they
  // must be caught before the last line; iPhones say "like Mac OS X" and are therefore taken
  // before the Mac.
  if (agent.includes("android")) return "android";
  if (agent.includes("cros")) return "chromeos";
  if (agent.includes("win")) return "windows";
  if (agent.includes("mac")) return "macos";
  return agent.includes("linux") ? "linux" : "unknown";
}
