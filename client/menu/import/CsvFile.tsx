/*
 * Lets somebody choose a CSV file and hands its dishes on as draft rows. The file is decoded from
 * its bytes and read by readCsvMenu; the rows go to onRead, and whatever goes wrong goes to
 * onError as a sentence. Nothing is saved here.
 */
import { useState } from "react";
import { decodeText } from "../../core/csv";
import { ChooseFile } from "../../core/files/ChooseFile";
import type { Station } from "../../kitchen";
import { readCsvMenu } from "./csv-file";
import type { MenuImportRow } from "./draft";

type Props = {
  stations: readonly Station[];
  isBusy: boolean;
  onRead: (rows: MenuImportRow[]) => void;
  /** Null when a new attempt begins. */
  onError: (message: string | null) => void;
};

export function CsvFile({ stations, isBusy, onRead, onError }: Props) {
  // Set before the file is read, so the name stays on show beside an error, too.
  const [fileName, setFileName] = useState("");

  async function read(file: File) {
    onError(null);
    setFileName(file.name);
    try {
      onRead(readCsvMenu(decodeText(await file.arrayBuffer()), stations));
    } catch (error) {
      // readCsvMenu throws sentences that are meant for the reader, so they are shown as they are.
      // The fixed text steps in for an error without a message.
      onError((error as Error).message || "Failed to parse CSV file");
    }
  }

  return (
    <div className="grid gap-3 rounded-2xl bg-sunk p-4">
      <p>
        Upload a CSV file containing menu items. Supported columns:{" "}
        <strong>
          Name, Price, Category, Diet (veg/non-veg/egg), Item Number, Station, Stock Qty, Prep
          Minutes, Allergens, Description
        </strong>
        .
      </p>
      <div className="flex flex-wrap items-center gap-3">
        <ChooseFile
          className="btn-primary"
          accept=".csv,text/csv"
          isBusy={isBusy}
          onChoose={([file]) => file && read(file)}
        >
          📄 Select CSV file
        </ChooseFile>
        <span className="truncate text-muted">{fileName}</span>
      </div>
    </div>
  );
}
