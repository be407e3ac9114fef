/** How an application that isn't approved is shown, by its `audit_status`. */
export const auditStates: Partial<Record<number, { text: string; color: string; picture: string }>> = {
  0: { text: '审核中', color: 'text-info', picture: 'zozive_daz/static/business/ing.png' },
  2: { text: '审核失败', color: 'text-accent', picture: 'zozive_daz/static/business/fail.png' },
}
