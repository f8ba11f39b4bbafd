export const TILE_GAP = 12;
const SIDES = 32;

/** The grid of a club's cars and sales, for the app's width. */
export function tileGrid(width: number) {
  const columns = width >= 700 ? 3 : 2;
  return { columns, tileWidth: Math.floor((width - SIDES - TILE_GAP * (columns - 1)) / columns) };
}
