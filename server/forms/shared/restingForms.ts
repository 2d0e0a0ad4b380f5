import type { Reading } from '#server/core/feature.ts'
import { formRests } from '#server/forms/errors.ts'

type Rests = (queries: Reading['queries'], workspace: string, form: string) => Promise<boolean>
let rests: Rests | undefined

/** What forms begin says whether it goes on now: nothing would come of an answer to one that rests. */
export const offerRest = (offered: Rests) => void (rests = offered)

export async function checkAtWork(...form: Parameters<Rests>) {
  if (await rests?.(...form)) throw formRests()
}
