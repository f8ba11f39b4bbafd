import { EARTH_RADIUS_M, metresBetween, radians } from "@/lib/distance";
import { type LngLat, projectOnPlane } from "./geometry.rules";

/** A driver who is farther from the line than this isn't on it. */
export const NEAR_M = 60;
/** How far the driver has to go back along the line before it counts as the wrong way. */
const WRONG_WAY_M = 80;
/** The direction of movement is measured over at least this distance, so that GPS noise doesn't change it. */
const MOVEMENT_M = 25;
const TRAIL_LENGTH = 30;
/** A stretch against the driver's direction is treated as this much farther away. */
const AGAINST_M = 30;
/**
 * A jump of this many metres along the line counts like one metre of distance from it. Jumping forward is more likely
 * than back.
 */
const JUMP_ON = 10;
const JUMP_BACK = 6;
const FAR = 1e9;
const METRES_PER_DEGREE = radians(EARTH_RADIUS_M);

type Vector = readonly [east: number, north: number];

export const metres = (a: LngLat, b: LngLat) => metresBetween({ lng: a[0], lat: a[1] }, { lng: b[0], lat: b[1] });

const projectToSegment = (point: LngLat, a: LngLat, b: LngLat) =>
  projectOnPlane(point, a, b, METRES_PER_DEGREE * Math.cos(radians((a[1] + b[1]) / 2)), METRES_PER_DEGREE);

const vector = (a: LngLat, b: LngLat): Vector => [(b[0] - a[0]) * Math.cos(radians(a[1])), b[1] - a[1]];

/** Whether two directions differ by more than 135 degrees. */
const areOpposed = (a: Vector, b: Vector) =>
  a[0] * b[0] + a[1] * b[1] < -Math.SQRT1_2 * Math.hypot(a[0], a[1]) * Math.hypot(b[0], b[1]);

/** Locates a driver on a line, even where the line uses a road twice or returns on the same road. */
export class LineMatcher {
  /** The distance in metres along the line to each of its points. */
  readonly cum: number[];
  private along = 0;
  /** The driver's latest positions. */
  private readonly trail: LngLat[] = [];
  /** Where the driver started to go back along the line, and how far back they have come. */
  private turn = { from: 0, to: 0 };

  constructor(private readonly line: LngLat[]) {
    let length = 0;
    this.cum = line.map((point, n) => {
      length += metres(line[n - 1] ?? point, point);
      return length;
    });
  }

  locate(point: LngLat) {
    const moved = metres(this.trail.at(-1) ?? point, point);
    const { along, distance } = this.match(point, this.movementTo(point));
    // When the driver is far from the line, the match doesn't tell which stretch they are on.
    if (distance <= NEAR_M) {
      const { from, to } = this.turn;
      // When the match moves farther than the driver has, it has corrected an earlier error.
      const isCorrection = Math.abs(along - this.along) > 2 * moved + MOVEMENT_M;
      const goesOn = along > from || along > to + MOVEMENT_M || isCorrection;
      this.turn = goesOn ? { from: along, to: along } : { from, to: Math.min(to, along) };
      this.along = along;
    }
    return { along, distance, wrongWay: this.turn.from - this.along > WRONG_WAY_M };
  }

  /** The direction of movement; null for a driver who is standing or has only just set off. */
  private movementTo(point: LngLat) {
    const from = this.trail.findLast((before) => metres(before, point) >= MOVEMENT_M);
    this.trail.push(point);
    if (this.trail.length > TRAIL_LENGTH) this.trail.shift();
    return from ? vector(from, point) : null;
  }

  /**
   * Chooses the stretch that best continues the drive: close by, soon after the last match, and in the driver's
   * direction.
   */
  private match(point: LngLat, movement: Vector | null) {
    let best = { along: 0, distance: Infinity, score: Infinity };
    for (let n = 1; n < this.line.length; n++) {
      const [a = point, b = point] = [this.line[n - 1], this.line[n]];
      const { t, distance } = projectToSegment(point, a, b);
      const [start = 0, end = 0] = [this.cum[n - 1], this.cum[n]];
      const along = start + (end - start) * t;
      let score = distance;
      if (distance > NEAR_M) score += FAR;
      else {
        const jump = along - this.along;
        score += jump > 0 ? jump / JUMP_ON : -jump / JUMP_BACK;
        if (movement && areOpposed(movement, vector(a, b))) score += AGAINST_M;
      }
      if (score < best.score) best = { along, distance, score };
    }
    return best;
  }
}
