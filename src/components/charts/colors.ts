const palette = [
  '#1890FF',
  '#91CB74',
  '#FAC858',
  '#EE6666',
  '#73C0DE',
  '#3CA272',
  '#FC8452',
  '#9A60B4',
  '#ea7ccc',
  '#8A8F99',
]

/** The colour of a chart's slice, column or curve, by its position. */
export const seriesColor = (index: number) => palette[index % palette.length]!
