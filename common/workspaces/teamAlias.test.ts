import { expect, test } from 'vitest'
import { slugTeamAlias, teamAliasHash, uniqueTeamAlias } from '#common/workspaces/teamAlias.ts'

test('a team is mentioned by the Latin letters of its name', () => {
  expect(slugTeamAlias('  @@Sales & Ops ')).toBe('sales-ops')
  expect(slugTeamAlias('فروش')).toBe('')
  expect(teamAliasHash('a')).toBe((0xe40c292c).toString(36).slice(0, 7)) // as the standard has it
  expect(uniqueTeamAlias('فروش', [])).toMatch(/^team-[a-z\d]{1,7}$/)
})

test('no two teams have the same alias', () => {
  const teams: { alias?: string }[] = [{ alias: 'DESIGN' }, {}]
  for (const expected of ['design-2', 'design-3']) {
    const alias = uniqueTeamAlias('Design', teams)
    expect(alias).toBe(expected)
    teams.push({ alias })
  }
  const long = 'a'.repeat(80)
  const first = uniqueTeamAlias(long, [])
  expect(first).toHaveLength(72)
  expect(uniqueTeamAlias(long, [{ alias: first }])).toBe(`${'a'.repeat(70)}-2`)
})
