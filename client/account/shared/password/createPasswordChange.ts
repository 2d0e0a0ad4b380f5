import { isUnclear } from '#client/core/http/requestErrors.ts'
import { authService } from '#client/core/session/authService.ts'

const codeOf = (error: unknown) => (error as { code?: string } | null)?.code

/** Changes the password of the person. Where an answer was lost, it may have changed already: the next attempt goes on from there. */
export function createPasswordChange(change = authService.changePassword) {
  let perhaps = ''
  return async (current_password: string, new_password: string) => {
    try {
      await change({ current_password, new_password })
    } catch (error) {
      if (isUnclear(error)) perhaps = new_password
      if (!perhaps || codeOf(error) !== 'WRONG_PASSWORD') throw error
      await change({ current_password: perhaps, new_password }).catch((refusal: unknown) => {
        if (codeOf(refusal) !== 'SAME_PASSWORD') throw refusal // or it holds
      })
    }
  }
}
