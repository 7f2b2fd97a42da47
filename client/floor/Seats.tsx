import type { SeatMarker } from "./layout/seat-layout";

/**
 * How a chair shows which way it stands. Right angles are a matter of shading: hundreds of turned elements
 * would slow every movement in a large room. Chairs of round tables are counted from the other side.
 */
export function seatTurn({ rotation }: SeatMarker, isRound: boolean) {
  const turn = ((rotation || 0) + (isRound ? 180 : 0)) % 360;
  return turn % 90 === 0
    ? { shaded: turn, rotate: undefined, turn: 0 }
    : { shaded: undefined, rotate: `${turn}deg`, turn };
}

type NumberProps = { seat: SeatMarker; turn: number };

/** Upright, however its chair and table are turned. */
export function SeatNumber({ seat, turn }: NumberProps) {
  return turn % 360 ? (
    <span className="block" style={{ rotate: `${-turn}deg` }}>
      {seat.label}
    </span>
  ) : (
    seat.label
  );
}

type Props = {
  seats: readonly SeatMarker[];
  /** So many, from the first on, have a guest. */
  taken: number;
  isRound: boolean;
  tableRotation: number;
};

export function Seats({ seats, taken, isRound, tableRotation }: Props) {
  return seats.map((seat, index) => {
    const { shaded, rotate, turn } = seatTurn(seat, isRound);
    return (
      <span
        key={seat.id}
        title={`Seat ${seat.label}`}
        className="floor-seat pointer-events-none"
        data-taken={index < taken || undefined}
        data-turn={shaded}
        style={{ left: seat.x, top: seat.y, rotate }}
      >
        <SeatNumber seat={seat} turn={tableRotation + turn} />
      </span>
    );
  });
}
