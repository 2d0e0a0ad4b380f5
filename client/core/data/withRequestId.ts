import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { isUnclear } from '#client/core/http/requestErrors.ts'

/**
 * For what makes something new each time, as copying does. If the answer is lost, whoever asks for the same again gets what
 * the server has made already.
 */
export function withRequestId<Input extends { client_request_id?: string }, Answer>(
  call: (input: Input) => Promise<Answer>,
) {
  const unclear = new Map<string, string>()
  return async (input: Input) => {
    const wish = JSON.stringify(input)
    const client_request_id = unclear.get(wish) ?? newClientRequestId('request')
    unclear.delete(wish)
    try {
      return await call({ ...input, client_request_id })
    } catch (error) {
      if (isUnclear(error)) unclear.set(wish, client_request_id)
      throw error
    }
  }
}
