import { passwordRuleState } from '#common/account/passwordPolicy.ts'

/** How many of the five rules a password keeps, and what people call that. */
export function passwordStrength(password?: string) {
  const score = Object.values(passwordRuleState(password)).filter(Boolean).length
  if (score === 5) return { key: 'strong', score, tone: 'success' } as const
  if (score >= 3) return { key: 'good', score, tone: 'warning' } as const
  return { key: 'weak', score, tone: 'danger' } as const
}
