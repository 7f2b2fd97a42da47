/*
 * Holds the state of a four-step wizard that finds or describes a printer, connects it and tries a
 * test print. Searching, pairing, typing an address and picking the system printer all end in
 * connectCandidate, which settles role, paper and name, stops the search and moves to step 4.
 * Searches and tests run asynchronously, so an abort signal and a turn counter keep late answers
 * from overwriting newer state. State setters take effect at the next render, which is why fresh
 * values are passed on as arguments.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type DiscoveredPrinter,
  detectDeviceEnvironment,
  findPrinterBrand,
  type PaperWidth,
  type PrintServiceStatus,
  pairBluetoothPrinter,
  pairWebUsbPrinter,
  scanForPrinters,
  subnetPrefix,
} from "../../../printing";
import type { Hardware } from "../hardware/queries";
import {
  brandShortName,
  candidateFromDiscovery,
  choiceOfBrand,
  isIpForm,
  type Medium,
  type PrinterCandidate,
  type PrinterRole,
  paperForCandidate,
  protocolForTypedIp,
  type SearchMedium,
} from "./candidate";
import { printTest, type TestKind } from "./test-print";

export type WizardStep = 1 | 2 | 3 | 4;

type Options = {
  open: boolean;
  restaurantName: string;
  isDemo: boolean;
  existingDevices: readonly Hardware[];
};

/** What the four steps share: from the way to begin to a printer that has printed its test page. */
export function usePrinterWizard({ open, restaurantName, isDemo, existingDevices }: Options) {
  // Passed as a function, so the device is examined at the first render and not at each one.
  const [device] = useState(detectDeviceEnvironment);
  const [step, setStep] = useState<WizardStep>(1);
  const [mode, setMode] = useState<"auto_search" | "hardware_list">("auto_search");
  const [brandId, setBrandId] = useState("all");
  const [medium, setMedium] = useState<SearchMedium>("all");
  const [role, setRole] = useState<PrinterRole>("bill_printer");
  const [model, setModel] = useState("Universal Network / USB / Bluetooth Printer");
  const [name, setName] = useState("");
  // The name last filled in by chooseBrand. connectDiscovered compares it with the current name to
  // tell a suggestion from a name the user typed.
  const [suggestedName, setSuggestedName] = useState("");
  const [paper, setPaper] = useState<PaperWidth>("80mm");
  const [hasDrawer, setHasDrawer] = useState(false);
  const [subnet, setSubnet] = useState("192.168.1.0/24");
  const [isSubnetTyped, setIsSubnetTyped] = useState(false);
  const [search, setSearch] = useState({ isRunning: false, percent: 0, text: "" });
  const [status, setStatus] = useState<PrintServiceStatus>();
  const [found, setFound] = useState<readonly DiscoveredPrinter[]>([]);
  const [isIpPanelOpen, setIsIpPanelOpen] = useState(false);
  const [typedIp, setTypedIp] = useState("");
  const [ipError, setIpError] = useState("");
  const [isPairing, setIsPairing] = useState(false);
  const [error, setError] = useState("");
  const [candidate, setCandidate] = useState<PrinterCandidate>();
  const [test, setTest] = useState({ isRunning: false, hasPassed: false, message: "" });
  const [isSwitchOpen, setIsSwitchOpen] = useState(false);
  // Controller of the search in progress, kept in a ref so that aborting it needs no render.
  const running = useRef<AbortController>(null);
  // Number of the newest test. Raising it makes the result of an earlier test void.
  const latestTest = useRef(0);

  const brand = findPrinterBrand(brandId);
  const brandName = brandShortName(brand);

  // Clears the running flag itself, because an aborted search no longer touches state in its own
  // finally block.
  const stopSearch = () => {
    running.current?.abort();
    running.current = null;
    setSearch((before) => ({ ...before, isRunning: false }));
  };

  // Resets the wizard during render, so an old step is not shown first on reopening. wasOpen must
  // be updated as well, or the condition would stay true and render without end. Role, paper and
  // the printers found are not reset and carry over while the hook stays mounted.
  const [wasOpen, setWasOpen] = useState(false);
  if (open !== wasOpen) {
    setWasOpen(open);
    if (open) {
      setStep(1);
      setMode("auto_search");
      setBrandId("all");
      setMedium("all");
      setName("");
      setIsSubnetTyped(false);
      setIsIpPanelOpen(false);
      setIpError("");
      setError("");
      setTest({ isRunning: false, hasPassed: false, message: "" });
      setIsSwitchOpen(false);
    }
  }
  // The cleanup runs on closing and on unmounting. The effect event lets it call the current
  // stopSearch without making that function a dependency, which would stop the search after each
  // render.
  const whenClosed = useEffectEvent(stopSearch);
  useEffect(() => {
    if (open) return () => whenClosed();
  }, [open]);

  // `wish` carries medium and brand as arguments, since a caller may have set them a moment ago
  // and this closure would still see the old ones.
  async function searchNetwork(isTyped: boolean, wish: { medium: SearchMedium; brandId: string }) {
    // One search at a time: the earlier one is aborted, and its own signal then blocks its later
    // state updates.
    running.current?.abort();
    const controller = new AbortController();
    running.current = controller;
    const { signal } = controller;
    setError("");
    setSearch({
      isRunning: true,
      percent: 10,
      text: "Scanning Wi-Fi / LAN for HP, Canon, Brother, Epson, TVS, Star & Generic Printers…",
    });
    try {
      const result = await scanForPrinters({
        subnet,
        customSubnetExplicit: isTyped,
        medium: wish.medium === "wifi" || wish.medium === "lan" ? wish.medium : "all",
        selectedBrandId: wish.brandId === "all" ? undefined : wish.brandId,
        existingDevices: existingDevices as Parameters<
          typeof scanForPrinters
        >[0]["existingDevices"],
        allowDemoFallback: isDemo,
        signal,
        onProgress: (percent, text) => {
          if (!signal.aborted) setSearch({ isRunning: true, percent, text });
        },
      });
      if (signal.aborted) return;
      setStatus(result.bridgeStatus);
      setFound(result.printers);
      const [detected] = result.bridgeStatus.detectedSubnets;
      // A subnet the user typed is left alone. Otherwise the first detected one is shown, and an
      // empty address field gets a start: the prefix 192.168.10 gives 192.168.10.100.
      if (!isTyped && detected) {
        setSubnet(detected);
        setTypedIp((ip) => ip || `${subnetPrefix(detected)}.100`);
      }
      // With nothing found, typing the address is the next way on, so its panel opens unasked.
      if (!result.printers.length) setIsIpPanelOpen(true);
    } catch (failure) {
      // An abort may surface as an exception. It is no failure to show, as the user has moved on
      // or started another search.
      if (signal.aborted) return;
      setError(
        (failure instanceof Error && failure.message) ||
          "Network search encountered an issue. You can also connect via AirPrint/System, Bluetooth, USB, or IP below.",
      );
      setIsIpPanelOpen(true);
    } finally {
      // After an abort the flag belongs to the newer search or to stopSearch; clearing it here
      // would hide a search that is still running.
      if (!signal.aborted) setSearch((before) => ({ ...before, isRunning: false }));
    }
  }

  // Entering step 3 starts a search unless the medium is Bluetooth or USB, which are paired and
  // not scanned for. Each other move stops a running search. The default wish comes from the
  // current render, so a caller that has just changed mode, brand or medium must pass its own.
  function goTo(
    next: WizardStep,
    wish = { medium, brandId: mode === "auto_search" ? "all" : brandId },
  ) {
    setError("");
    setIpError("");
    setStep(next);
    const isOnNetwork = wish.medium !== "bluetooth" && wish.medium !== "usb";
    if (next === 3 && isOnNetwork) searchNetwork(false, wish);
    else stopSearch();
  }

  // An id without a brand takes its values from HP, though brandId keeps the id given. The brand's
  // name is stored twice, as the name and as the suggestion, so that a later edit can be noticed.
  function chooseBrand(id: string) {
    const chosen = findPrinterBrand(id) ?? findPrinterBrand("hp");
    if (!chosen) return;
    const choice = choiceOfBrand(chosen, role);
    setBrandId(id);
    setRole(choice.role);
    setModel(choice.model);
    setPaper(choice.paper);
    setName(choice.name);
    setSuggestedName(choice.name);
    // The drawer is switched off where the brand's choice rules it out, but never switched on
    // here.
    if (!choice.canHaveDrawer) setHasDrawer(false);
  }

  // The defaults suit a button on step 4. Straight after a state change the new values must be
  // passed in, because the defaults still hold those of the previous render.
  async function runTestPrint(
    tested: PrinterCandidate | undefined = candidate,
    testedPaper = paper,
    kind: TestKind = "page",
    testedName = name,
  ) {
    if (!tested) return;
    // The protocol can be switched while a test runs: only the last test tells how it went.
    const turn = ++latestTest.current;
    setTest({ isRunning: true, hasPassed: false, message: "" });
    const result = await printTest(tested, {
      restaurantName,
      printerName: testedName.trim() || tested.name,
      paper: testedPaper,
      kind,
      opensDrawer: kind === "drawer" || hasDrawer,
      isDemo,
    });
    // If test 1 is still waiting when test 2 starts, the counter stands at 2, so the answer to
    // turn 1 is dropped here.
    if (turn !== latestTest.current) return;
    const message = result.ok
      ? result.transportSummary
      : result.error || "Could not reach printer yet.";
    setTest({ isRunning: false, hasPassed: result.ok, message });
    // A failed test opens the protocol switch so another protocol can be tried. A passed one
    // leaves it as it is.
    if (!result.ok) setIsSwitchOpen(true);
  }

  // The shared last stage of each way to connect. A paper width the caller knows wins; otherwise
  // it is worked out from the candidate, the brand and the current paper.
  function connectCandidate(next: PrinterCandidate, knownPaper?: PaperWidth) {
    const nextPaper = knownPaper ?? paperForCandidate(next, brand, paper);
    const isLabel = next.device_type === "barcode_printer";
    const isDesktop = next.device_type === "desktop_printer";
    // The device's type corrects the role chosen earlier, except that a desktop printer may stay a
    // kitchen printer.
    if (isLabel) setRole("barcode_printer");
    else if (isDesktop && role !== "kitchen_printer") setRole("desktop_printer");
    else if (next.device_type === "bill_printer") setRole("bill_printer");
    if (isLabel || isDesktop || nextPaper === "a4") setHasDrawer(false);
    setPaper(nextPaper);
    setName(next.name);
    setCandidate(next);
    setIsSwitchOpen(false);
    setError("");
    stopSearch();
    setStep(4);
    // These protocols wait for the user to ask for a test page. Raising the counter voids a test
    // still running for the previous candidate, which would otherwise replace this message.
    if (["airprint_os", "ipp_airprint"].includes(next.protocol)) {
      latestTest.current++;
      setTest({
        isRunning: false,
        hasPassed: false,
        message: `Connected to ${next.name}! Tap "Print Test Page" to verify printing from your ${device.osLabel}.`,
      });
    } else {
      runTestPrint(next, nextPaper, "page", next.name);
    }
  }

  /** A printer without an address: what isn't said is taken from the brand that was chosen. */
  const attached = (
    protocol: PrinterCandidate["protocol"],
    attachedBy: Medium,
    names: { name: string; brand: string; model: string },
  ): PrinterCandidate => ({
    ...names,
    name: name.trim() || names.name,
    protocol,
    ip_address: null,
    port: null,
    device_type: role,
    medium: attachedBy,
  });

  function connectDiscovered(printer: DiscoveredPrinter) {
    const isFromList = mode === "hardware_list";
    // The name that came with a brand is for printers of that brand.
    const text = `${printer.brand} ${printer.name}`.toLowerCase();
    // With the suggestion "HP Printer" and a discovered "Epson TM", "hp" is not in the text, so
    // the suggestion is dropped. A name the user changed differs from the suggestion and is kept.
    // An empty name counts as matching, since each text includes the empty string.
    const isOther =
      name === suggestedName && !text.includes(name.split(" ")[0]?.toLowerCase() ?? "");
    const wishes = { role, name: isOther ? "" : name, brandId, isFromList, medium };
    connectCandidate(candidateFromDiscovery(printer, wishes), printer.paper_width);
  }

  function connectTypedIp() {
    const ip = typedIp.trim();
    if (!isIpForm(ip)) {
      return setIpError("Please enter 4 numbers separated by dots, like 192.168.10.166");
    }
    // Protocol, port and paper come as one set, worked out from the brand, the last search's
    // bridge status and the current paper.
    const way = protocolForTypedIp(brand, status, paper);
    const maker = brandName ?? "Network Printer";
    connectCandidate(
      {
        name: name.trim() || `${maker} (${ip})`,
        brand: maker,
        model: brand ? model : "Wi-Fi / LAN Printer",
        protocol: way.protocol,
        ip_address: ip,
        port: way.port,
        device_type: role,
        medium: medium === "wifi" ? "wifi" : "lan",
      },
      way.paper,
    );
  }

  // Without a brand, or with a sheet office brand, the paper is A4; other brands get 80mm.
  function connectSystemPrinter() {
    const maker = brandName ?? "Wi-Fi / AirPrint / System Printer";
    connectCandidate(
      attached("airprint_os", "wifi", {
        name: `${maker} (${device.osLabel})`,
        brand: maker,
        model: "Universal Wi-Fi / AirPrint / Mopria / System Driver",
      }),
      !brand || brand.isSheetOfficePrinter ? "a4" : "80mm",
    );
  }

  // "system" and "demo" build the candidate from the chosen brand at once. "scan" goes through USB
  // pairing and takes names, protocol, device type and paper from the device.
  async function connectUsb(way: "scan" | "system" | "demo") {
    setError("");
    const maker = brandName ?? "USB Printer";
    if (way === "system") {
      return connectCandidate(
        attached("airprint_os", "usb", {
          name: `${maker} (System USB)`,
          brand: maker,
          model: `${model} (System USB Driver)`,
        }),
        brand?.isSheetOfficePrinter ? "a4" : "80mm",
      );
    }
    if (way === "demo") {
      return connectCandidate(
        attached("web_usb", "usb", {
          name: `${maker} USB`,
          brand: maker,
          model: `${model} (Direct USB)`,
        }),
        brand?.defaultPaperWidth ?? "80mm",
      );
    }
    setIsPairing(true);
    const paired = await pairWebUsbPrinter();
    setIsPairing(false);
    // A failed pairing shows its error and stays on the current step, so the user can try again.
    if (!paired.ok) return setError(paired.error || "Could not connect to USB printer.");
    const names = { name: paired.label, brand: paired.brand, model: paired.label };
    // These go into the candidate's settings, which both printTest and savePrinter pass on with
    // the printer.
    const { vendorId, productId, dialect } = paired;
    connectCandidate(
      {
        ...attached(paired.recommendedProtocol, "usb", names),
        device_type: paired.deviceType,
        settings: { usb_vendor_id: vendorId, usb_product_id: productId, dialect },
      },
      paired.paperWidth,
    );
  }

  // No paper is passed on in any of the ways, so connectCandidate works it out.
  async function connectBluetooth(way: "scan" | "rawbt" | "system" | "demo") {
    setError("");
    const maker = brandName ?? "Bluetooth Printer";
    const names = { name: `${maker} Bluetooth`, brand: maker, model: `${model} (Bluetooth)` };
    if (way !== "scan") {
      const protocols = { rawbt: "rawbt", system: "airprint_os", demo: "web_bluetooth" } as const;
      return connectCandidate(attached(protocols[way], "bluetooth", names));
    }
    setIsPairing(true);
    const paired = await pairBluetoothPrinter();
    setIsPairing(false);
    if (!paired.ok) return setError(paired.error || "Could not pair Bluetooth printer.");
    const { label } = paired;
    connectCandidate(
      attached("web_bluetooth", "bluetooth", { name: label, brand: maker, model: label }),
    );
  }

  return {
    device,
    isDemo,
    step,
    mode,
    brand,
    brandId,
    brandName,
    chooseBrand,
    medium,
    setMedium,
    role,
    name,
    setName,
    paper,
    hasDrawer,
    setHasDrawer,
    subnet,
    // Marks the subnet as typed, so searchAgain treats it as explicit and does not replace it with
    // a detected one.
    typeSubnet(text: string) {
      setSubnet(text);
      setIsSubnetTyped(true);
    },
    search,
    searchAgain: (isTyped = isSubnetTyped) =>
      searchNetwork(isTyped, { medium, brandId: mode === "auto_search" ? "all" : brandId }),
    status,
    found,
    isIpPanelOpen,
    setIsIpPanelOpen,
    typedIp,
    typeIp(text: string) {
      setTypedIp(text);
      setIpError("");
    },
    ipError,
    isPairing,
    error,
    candidate,
    test,
    runTestPrint,
    isSwitchOpen,
    setIsSwitchOpen,
    connectDiscovered,
    connectTypedIp,
    connectSystemPrinter,
    connectUsb,
    connectBluetooth,
    startSearch() {
      setMode("auto_search");
      setBrandId("all");
      setMedium("all");
      setIsSubnetTyped(false);
      // The wish is spelled out because goTo would still read the mode, brand and medium from
      // before these setters.
      goTo(3, { medium: "all", brandId: "all" });
    },
    startWithList() {
      setMode("hardware_list");
      // The list needs a real brand, so "all" becomes HP; a brand chosen before is kept.
      if (brandId === "all") chooseBrand("hp");
      goTo(2);
    },
    goToSearch: () => goTo(3),
    // The automatic search skips step 2, so going back from 3 leads to 1. From 4 it leads to 3,
    // which searches again if the medium is on the network.
    goBack: () => goTo(step === 3 && mode === "auto_search" ? 1 : ((step - 1) as WizardStep)),
    choosePaper(next: PaperWidth) {
      setPaper(next);
      if (next !== "80mm" && next !== "58mm") setHasDrawer(false);
    },
    chooseRole(next: PrinterRole) {
      setRole(next);
      if (next !== "bill_printer") setHasDrawer(false);
      // A label size already chosen stays; other paper is replaced by the 50x30 label.
      if (next === "barcode_printer" && !paper.startsWith("label_")) setPaper("label_50x30");
      if (next === "desktop_printer") setPaper("a4");
      // The candidate must follow the role, because printTest reads its device type to choose
      // between label, kitchen and plain pages.
      setCandidate((one) => one && { ...one, device_type: next });
    },
    switchProtocol(protocol: PrinterCandidate["protocol"], port?: number) {
      if (!candidate) return;
      // A candidate on port 9100 keeps 9100 when no port is given. The new candidate is passed to
      // the test directly, as the state still holds the old protocol.
      const next = { ...candidate, protocol, port: port ?? candidate.port };
      setCandidate(next);
      runTestPrint(next);
    },
  };
}

/**
 * Derived from the hook's return value, so a member added there reaches the steps without a second
 * list to maintain.
 */
export type PrinterWizard = ReturnType<typeof usePrinterWizard>;
