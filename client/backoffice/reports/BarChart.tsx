import { BarChart as Chartist } from "chartist";
import { useEffect, useRef } from "react";
import "./bar-chart.css";

export type Bar = {
  label: string;
  value: number;
  /** Shown at the bar's tip, and to whoever points at it. */
  hint: string;
  /** Too small to be seen is not nothing. */
  isSomething?: boolean;
};
type Props = {
  label: string;
  bars: readonly Bar[];
  formatValue: (value: number) => string;
  /** The places of the bars that are labelled; otherwise as many as there is room for. */
  labelled?: readonly number[];
};

const LEAST_HEIGHT = 4;
const LABEL_WIDTH = 60;

export function BarChart({ label, bars, formatValue, labelled }: Props) {
  const place = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const box = place.current;
    if (!box) return;
    const hasLabel = (bar: number) =>
      labelled?.includes(bar) ??
      bar % Math.ceil((bars.length * LABEL_WIDTH) / (box.clientWidth - 60)) === 0;
    const chart = new Chartist(
      box,
      { labels: bars.map((bar) => bar.label), series: [bars.map(({ value }) => value)] },
      {
        height: "160px",
        low: 0,
        // Half of the last label stands beside its bar.
        chartPadding: { top: 16, right: 20, bottom: 0, left: 4 },
        axisX: {
          showGrid: false,
          offset: 20,
          labelInterpolationFnc: (text, bar) => (hasLabel(bar) ? String(text) : null),
        },
        axisY: {
          offset: 64,
          scaleMinSpace: 32,
          labelInterpolationFnc: (value) => formatValue(Number(value)),
        },
      },
    );
    chart.on("draw", (drawn) => {
      if (drawn.type !== "bar") return;
      const bar = bars[drawn.index];
      if (!bar) return;
      const width = Math.max(1, (drawn.axisX.axisLength / bars.length) * 0.7);
      const isTiny = bar.isSomething && drawn.y1 - drawn.y2 < LEAST_HEIGHT;
      drawn.element.attr({
        style: `stroke-width: ${width}px`,
        ...(isTiny && { y2: drawn.y1 - LEAST_HEIGHT }),
      });
      drawn.element.elem("title").getNode().textContent = bar.hint;
    });
    return () => void chart.detach();
  }, [bars, formatValue, labelled]);

  return <div ref={place} role="img" aria-label={label} className="kv-bar-chart" />;
}
