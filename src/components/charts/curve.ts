import { area, curveMonotoneX, line } from 'd3-shape'

/* Paths from the `tops` of a `<ChartFrame>`. The curve is monotone, so it never swings beyond a value. */

const x = (_: number, index: number) => index + 0.5
const y = (top: number) => top

export const curveArea = area<number>().x(x).y0(1).y1(y).curve(curveMonotoneX)
export const curveLine = line<number>().x(x).y(y).curve(curveMonotoneX)
/** Strokes without a length, for round caps: a circle would be stretched with the drawing. */
export const curveDots = (tops: number[]) => tops.map((top, index) => `M${x(top, index)} ${top}h0`).join('')
