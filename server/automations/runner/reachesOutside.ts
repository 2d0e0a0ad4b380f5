import { stepOf } from '#common/automations/catalogue/actions.ts'
import { findStep } from '#server/automations/shared/steps.ts'

/** Whether a step writes to people outside, or has a service do something there. Models only answer. */
export function reachesOutside(type: string) {
  const step = findStep(type)
  return !!stepOf(type)?.writesToCustomer || type === 'send_email' || (!!step && 'call' in step && !step.isLong)
}
