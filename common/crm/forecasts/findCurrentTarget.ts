import type { SalesTarget } from '#common/crm/forecasts/records.ts'

/** The target that somebody most likely means: one that runs today, their own before others. */
export function findCurrentTarget<Target extends Pick<SalesTarget, 'scopeId' | 'startsOn' | 'endsOn'>>(
  targets: readonly Target[],
  today: string,
  email?: string,
) {
  const running = targets.filter(({ startsOn, endsOn }) => startsOn <= today && today <= endsOn)
  return running.find(({ scopeId }) => scopeId === email) ?? running[0] ?? targets[0]
}
