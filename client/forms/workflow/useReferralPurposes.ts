import { useText } from '#client/forms/workflow/copy.ts'
import type { ReferralPurpose } from '#common/forms/workflow/records.ts'

/** What somebody gets a response for, in the order in which people choose. */
export function useReferralPurposes(): (readonly [ReferralPurpose, string])[] {
  const t = useText()
  return [
    ['ACTION', t('For action')],
    ['REVIEW', t('For review')],
    ['INFORMATION', t('For information')],
  ]
}
