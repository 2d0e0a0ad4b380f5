/*
 * Turns the status of a run into a translated label and a tone for its colour. The English labels
 * are also the keys by which `copy.ts` finds the translations, so the two have to change together.
 */
import { textIn } from '#common/automations/advice/copy.ts'
import type { Language } from '#common/core/text/language.ts'

export type AdviceTone = 'success' | 'danger' | 'warning' | 'info' | 'muted'

const labels = {
  SUCCESS: ['Success', 'success'],
  FAILED: ['Failed', 'danger'],
  SKIPPED: ['Skipped', 'warning'],
  RUNNING: ['Running', 'info'],
  PENDING: ['Queued', 'info'],
  WAITING: ['Waiting', 'warning'],
  UNKNOWN: ['Needs reconciliation', 'warning'],
  BLOCKED: ['Blocked', 'danger'],
  CANCELLED: ['Cancelled', 'muted'],
  COMPLETED: ['Completed', 'success'],
} as const

/** What people read of a run's status, and in which colour. */
export function automationRunStatusLabel(status: string | null | undefined, language: Language) {
  // Case does not matter: "failed" finds `FAILED`. Null becomes an empty key, which is not listed
  // and so reads "Unconfirmed", unlike a listed `UNKNOWN`, which reads "Needs reconciliation".
  const key = status?.toUpperCase() ?? ''
  const [label, tone] = Object.hasOwn(labels, key)
    ? labels[key as keyof typeof labels]
    : (['Unconfirmed', 'muted'] as const)
  return { label: textIn(language)(label), tone: tone as AdviceTone }
}
