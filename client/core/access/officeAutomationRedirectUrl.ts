/** Where a page stands that has moved into Office Automation, or an empty text for all others. */
export function officeAutomationRedirectUrl(page: string, query = '') {
  const values = new URLSearchParams(query)
  const section = values.get('section') ?? ''
  if (page === 'Teams') values.set('tab', 'teams')
  else if (page === 'Attendance' && section === 'settings') values.set('tab', 'hr')
  else if (page === 'WorkspaceSettings' && ['organization', 'roles', 'teams'].includes(section)) {
    values.delete('section')
    if (section !== 'organization') values.set('tab', section)
  } else if (page !== 'Organization' && !(page === 'Automations' && values.get('tab') === 'process')) return ''
  return `/OfficeAutomation?${values}`
}
