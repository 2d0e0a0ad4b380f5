import { expect, test } from 'vitest'
import { resolveMentionPerson } from '#client/ui/people/resolveMentionPerson.ts'

test.each([
  [{ email: ' Sara.Moradi@x.org', label: 'sara.moradi@x.org' }, 'Sara Moradi', 'SM'],
  [{ email: 'sara@x.org', label: 'Sara M', profile: { full_name: 'sara@x.org' } }, 'Sara M', 'SM'],
  [{ profile: { user_email: 'sara@x.org', profile: { name: 'سارا مرادی' } } }, 'سارا مرادی', 'س'],
  [{}, 'User', 'U'],
])('%j is called %s', (mentioned, name, initials) => {
  expect(resolveMentionPerson(mentioned)).toMatchObject({ name, initials })
})

test('somebody is in each of their teams once', () => {
  const { teamNames } = resolveMentionPerson({
    teams: ['Crew', { name: ' Office ' }, null],
    profile: { team_affiliations: [{ alias: 'Crew' }, { name: 'Harbour' }] },
  })
  expect(teamNames).toEqual(['Crew', 'Office', 'Harbour'])
})
