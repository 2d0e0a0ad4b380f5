import { expect, test } from 'vitest'
import {
  appointmentsOf,
  businessRoleDescription,
  businessRoleName,
  businessRolesOf,
  businessRoleWords,
} from '#common/office/businessRoles/businessRoles.ts'

test('a business role that came with the workspace can be called otherwise, and stays protected', () => {
  const changed = { role_key: 'HR', name: 'People team', scope_type: 'WORKSPACE', color: '#10b981' } as const
  const [hr, lead] = businessRolesOf([changed])
  expect(hr).toMatchObject({ ...changed, is_protected: true, required_by: 'ATTENDANCE' })
  expect(['en', 'fa', 'tr'].map(language => businessRoleName(hr!, language as 'en'))).toEqual(
    Array(3).fill('People team'),
  )
  expect(businessRoleName(lead!, 'tr')).toBe('Ekip lideri')
})

test.for([
  ['en', undefined, ['Team Lead', 'سرپرست تیم', 'Ekip lideri']],
  ['tr', undefined, ['Team Lead', 'سرپرست تیم', 'Ekip lideri']],
  ['fa', 'سرگروه', ['Team Lead', 'سرگروه', 'Ekip lideri']],
  ['en', 'Captain', ['Captain', 'سرپرست تیم', 'Captain']],
] as const)('saved in %s with the name %s, a business role keeps its other names', ([language, typed, names]) => {
  const lead = businessRolesOf([]).find(({ role_key }) => role_key === 'TEAM_LEAD')!
  const shown = { name: businessRoleName(lead, language), description: businessRoleDescription(lead, language) }
  const words = businessRoleWords(lead, { ...shown, ...(typed && { name: typed }) }, language)
  const { role_key, scope_type } = lead
  const [, now] = businessRolesOf([{ ...words, role_key, scope_type, color: '#10b981' }])
  expect((['en', 'fa', 'tr'] as const).map(each => businessRoleName(now!, each))).toEqual(names)
  expect(businessRoleDescription(now!, 'tr')).toBe('Bir ekibi yönetir ve temsil eder.')
})

test('posts are found wherever they are stored, but not those of people who have left', () => {
  const hr = { id: '1', role_key: 'HR', scope_type: 'WORKSPACE', scope_id: '', user_email: 'cem@example.com' } as const
  const sources = {
    assignments: [hr, { ...hr, id: '2', user_email: 'ada@example.com' }],
    teams: [{ id: 'design', leader_emails: ['Bea@example.com'] }, { id: 'empty' }],
    head: 'ada@example.com',
  }
  const posts = appointmentsOf(sources, email => email !== 'cem@example.com')
  expect(posts.map(({ role_key, scope_id, user_email }) => [role_key, scope_id, user_email])).toEqual([
    ['SYSTEMS_PROCEDURES_HEAD', '', 'ada@example.com'],
    ['TEAM_LEAD', 'design', 'Bea@example.com'],
    ['HR', '', 'ada@example.com'],
  ])
})
