/** The text of a form's first check that fails. List the checks in the order in which the user is told. */
export const firstProblem = (checks: [hasFailed: boolean, text: string][]) =>
  checks.find(([hasFailed]) => hasFailed)?.[1]
