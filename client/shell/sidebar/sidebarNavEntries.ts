/** Pages that the sidebar can lead to, in the order in which it offers them. */
export const SIDEBAR_PAGES = [
  'Home',
  'Inbox',
  'Replies',
  'Meet',
  'Rooms',
  'ViewPage',
  'Dashboards',
  'Reports',
  'Automations',
  'Templates',
  'Timesheet',
  'Interactions',
]
const ALWAYS_FIRST = ['Home', 'Inbox']
const DEFAULT = ['Replies', 'Meet', 'Rooms', 'ViewPage', 'Dashboards']

/** The names of pages that a person's navigation shows. Without a choice of theirs it is the usual one. */
export function normalizeSidebarNavEntries(chosen?: readonly string[] | null) {
  const names = [...ALWAYS_FIRST, ...(chosen ?? DEFAULT).map(name => name.trim())]
  return [...new Set(names)].filter(name => SIDEBAR_PAGES.includes(name))
}
