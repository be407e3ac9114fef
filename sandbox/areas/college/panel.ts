/*
 * Shows each student on the panel, with the way to log in and the number of courses chosen and
 * joined.
 */
import type { PanelCard } from '../../core/panel/card'
import { enrolments } from './courses'
import { firstStudent, students } from './students'

export const studentsCard: PanelCard = {
  title: 'Students of the interest classes',
  // A function, so the rows are worked out from the tables at each call.
  rows: () =>
    students.all.map(({ id, name, cart }) => ({
      id: String(id),
      title: name,
      text: [
        // Only the invented student's ID number is shown.
        id === 1 ? `Logs in with ${firstStudent.idcard}` : 'Registered here',
        `${cart.length} in the cart`,
        `${enrolments.filter(row => row.student === id).length} enrolled`,
      ].join(' · '),
    })),
}
