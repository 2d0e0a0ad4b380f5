import '#client/crm/operations/agreements/agreements.css'
import { useText } from '#client/crm/operations/success/copy.ts'
import type { SuccessIndicator, SuccessState } from '#common/crm/operations/success/successOf.ts'

const tones = { HEALTHY: 'good', WATCH: 'warning', AT_RISK: 'bad' } as const

/** How it stands with a customer, or with one thing that speaks for or against it. */
export function SuccessLabel({ state, kind }: { state: SuccessState; kind?: SuccessIndicator['kind'] }) {
  const t = useText()
  const states = { HEALTHY: t('Healthy'), WATCH: t('Needs attention'), AT_RISK: t('At risk') }
  const kinds = {
    ONBOARDING: t('Onboarding tasks'),
    TICKETS: t('Open tickets'),
    COVERAGE: t('Service coverage'),
    RENEWAL: t('Renewal'),
  }
  return (
    <span className="coverage-label" data-tone={tones[state]}>
      {kind ? `${kinds[kind]}: ${states[state]}` : states[state]}
    </span>
  )
}
