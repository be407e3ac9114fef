/** Cuts a list into rows of `size`, for a grid in a virtual list or a carousel. */
export const chunks = <T>(items: T[], size: number) =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, row) => items.slice(row * size, (row + 1) * size))
