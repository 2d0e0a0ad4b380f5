/*
 * Checks how a browser is named from its user agent, and which reports a status and a search text
 * let through together.
 */
import { expect, test } from 'vitest'
import { type BugReportFilter, bugReportBrowserName, filterBugReports } from '#client/platform/reports/bugReports.ts'
import type { BugReportRow } from '#common/platform/bugReports.ts'

/**
 * Carries the marks of Edge, Chrome and Safari at once, so it tests their order.
 */
const edge = 'Mozilla/5.0 AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0 Safari/537.36 Edg/120.0'

// An unknown agent is given back as it is, and an empty one stays empty.
test.for([
  [edge, 'Edge'],
  [edge.replace(/ Edg.*/, ''), 'Chrome'],
  ['Mozilla/5.0 Version/17.0 Safari/605.1', 'Safari'],
  ['curl/8.0', 'curl/8.0'],
  ['', ''],
] as const)('%s', ([agent, name]) => {
  expect(bugReportBrowserName(agent)).toBe(name)
})

test('reports are found by what is known of the person, the page and the browser', () => {
  const nothing = { userEmail: '', page: '', errorMessage: '', ipAddress: '', userAgent: '', source: '' }
  const reports = [
    { ...nothing, id: 'a', status: 'open', userAgent: edge },
    { ...nothing, id: 'b', status: 'resolved', userEmail: 'bea@example.com' },
    { ...nothing, id: 'c', status: 'ignored', errorMessage: 'İzin yok' },
  ] as BugReportRow[]
  const find = (filter: BugReportFilter, text: string) =>
    filterBugReports(reports, filter, text)
      .map(({ id }) => id)
      .join('')
  // BEA@ finds nothing because that report is resolved, not open; izin must match the Turkish
  // capital İ.
  expect([
    find('all', ' '),
    find('open', ''),
    find('all', 'chrome'),
    find('open', 'BEA@'),
    find('all', 'izin'),
  ]).toEqual(['abc', 'a', 'a', '', 'c'])
})
