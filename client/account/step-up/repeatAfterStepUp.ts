import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { httpClient, mendRefusals } from '#client/core/http/httpClient.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { refusalCode } from '#client/core/http/requestErrors.ts'

/** Somebody waits until the person has shown that it is really them. */
export interface StepUpRequest {
  resolve: () => void
  reject: (reason: Error) => void
}

class Cancelled extends Error {}

/** The person would rather not. */
export const cancelled = () => new Cancelled('Security verification cancelled')
/** Nobody needs to be told what they have just done. */
export const isCancelled = (error: unknown) => error instanceof Cancelled

declare global {
  interface WindowEventMap {
    /** Asks the person for a code that is sent to them. */
    'ririda:security-step-up': CustomEvent<StepUpRequest>
  }
}

/** A call that the server refuses without a fresh code is made again once the person has entered one. */
export const repeatAfterStepUp = () =>
  mendRefusals(async error => {
    const isAsked = isRequestError(error) && refusalCode(error) === 'STEP_UP_REQUIRED'
    if (!isAsked) throw error
    await new Promise<void>((resolve, reject) => dispatchAppEvent('ririda:security-step-up', { resolve, reject }))
    return httpClient.request(error.config!)
  })
