/** What we use of the browser's device interfaces, which TypeScript's own library doesn't know. */

type UsbEndpoint = { endpointNumber: number; direction: string; type: string };
type UsbInterface = { interfaceNumber: number; alternates: { endpoints: UsbEndpoint[] }[] };
/**
 * The calls have an order: open, select a configuration, claim an interface, and only then
 * transfer.
 */
export type UsbDevice = {
  vendorId: number;
  productId: number;
  manufacturerName?: string;
  productName?: string;
  serialNumber?: string;
  /**
   * Null as long as no configuration is selected.
   */
  configuration?: { interfaces: UsbInterface[] } | null;
  open: () => Promise<void>;
  selectConfiguration: (value: number) => Promise<void>;
  claimInterface: (number: number) => Promise<void>;
  /**
   * A stalled endpoint doesn't reject the promise; it shows in the status.
   */
  transferOut: (endpoint: number, data: Uint8Array) => Promise<{ status?: string }>;
};

/**
 * The properties tell which kinds of write the device accepts. The methods are optional because
 * browsers differ in which they have; writeValue is the older form.
 */
export type BleCharacteristic = {
  properties: { write?: boolean; writeWithoutResponse?: boolean };
  writeValueWithoutResponse?: (data: Uint8Array) => Promise<void>;
  writeValueWithResponse?: (data: Uint8Array) => Promise<void>;
  writeValue?: (data: Uint8Array) => Promise<void>;
};
export type BleService = {
  getCharacteristic: (uuid: string) => Promise<BleCharacteristic>;
  getCharacteristics: () => Promise<BleCharacteristic[]>;
};
export type BleServer = {
  getPrimaryService: (uuid: string) => Promise<BleService>;
  getPrimaryServices: () => Promise<BleService[]>;
};
export type BleDevice = {
  id: string;
  name?: string;
  gatt?: { connected?: boolean; connect: () => Promise<BleServer> };
};

export type SerialPortDevice = {
  open: (options: { baudRate: number }) => Promise<void>;
  /**
   * A port that isn't on USB has no vendor id.
   */
  getInfo: () => { usbVendorId?: number };
  /**
   * Null until the port is open. A writer locks the stream, so it must be released before the next
   * one can be had.
   */
  writable: {
    getWriter: () => { write: (data: Uint8Array) => Promise<void>; releaseLock: () => void };
  } | null;
};

type Devices = {
  usb?: {
    /**
     * Empty filters offer every device. The browser asks the user here, whereas getDevices lists
     * those already allowed.
     */
    requestDevice: (options: { filters: [] }) => Promise<UsbDevice>;
    getDevices: () => Promise<UsbDevice[]>;
  };
  bluetooth?: {
    requestDevice: (options: {
      acceptAllDevices: true;
      /**
       * With acceptAllDevices, a page can reach only the services named here, even on a device the
       * user has picked.
       */
      optionalServices: string[];
    }) => Promise<BleDevice>;
  };
  serial?: {
    requestPort: () => Promise<SerialPortDevice>;
    getPorts?: () => Promise<SerialPortDevice[]>;
  };
};

/**
 * Each interface is optional, and outside a browser all are missing, so callers must check before
 * use.
 */
export const browserDevices = () =>
  (typeof navigator === "undefined" ? {} : navigator) as unknown as Devices;
