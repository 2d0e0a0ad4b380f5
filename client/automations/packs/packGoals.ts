const goals = [
  { team: 'engineering', goals: ['triage', 'incident response'] },
  { team: 'support', goals: ['sla', 'handoff'] },
  { team: 'product', goals: ['review', 'onboarding'] },
] as const

export type PackGoal = (typeof goals)[number]['goals'][number]

/** What a pack is good for, by the team for which it is. */
export function packGoals(team: string): { goals: readonly PackGoal[]; isFeatured: boolean } {
  const found = goals.find(each => team.toLowerCase().includes(each.team))
  return found ? { goals: found.goals, isFeatured: true } : { goals: ['handoff', 'review'], isFeatured: false }
}
