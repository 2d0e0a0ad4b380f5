/** "Asia/Yerevan" was once stored where nobody had chosen a zone. */
const unset = 'Asia/Yerevan'

export function resolveScheduleTimeZone(zone: string | null | undefined, fallback: string | null | undefined) {
  const [own, other] = [zone?.trim(), fallback?.trim() || 'UTC']
  return !own || (own === unset && other !== unset) ? other : own
}
