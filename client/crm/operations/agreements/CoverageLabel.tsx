/*
 * Shows a coverage reason as a word and hands its tone to the stylesheet through `data-tone`.
 */
import '#client/crm/operations/agreements/agreements.css'
import { useAgreementWords } from '#client/crm/operations/agreements/useAgreementWords.ts'
import type { CoverageReason } from '#common/crm/operations/agreements/coverage.ts'

/**
 * A reason without an entry here still shows its word, only without a tone.
 */
const tones: { [Reason in CoverageReason]?: string } = {
  ELIGIBLE: 'good',
  SUSPENDED: 'warning',
  OUTSIDE_VALIDITY: 'bad',
  REVOKED: 'bad',
}

/** Whether a customer is covered now, in a word with its colour. */
export function CoverageLabel({ reason }: { reason?: CoverageReason }) {
  // Without a reason the span remains, empty, so a row keeps its parts.
  const { coverage } = useAgreementWords()
  return (
    <span className="coverage-label" data-tone={reason && tones[reason]}>
      {reason && coverage[reason]}
    </span>
  )
}
