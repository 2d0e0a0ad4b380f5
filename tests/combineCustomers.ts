import type { openTestDoor } from '#tests/door.ts'

/** As Ada does it on the page of the customer who remains. */
export async function combineCustomers(
  call: Awaited<ReturnType<typeof openTestDoor>>['call'],
  canonical_id: string,
  source_id: string,
) {
  const ask = async (name: string, input: object) => {
    const answer = await call('ada', `POST /functions/${name}`, { canonical_id, source_id, ...input })
    if (typeof answer === 'string') throw new Error(answer)
    return answer.data
  }
  const { preview_hash } = await ask('identityPreview', {})
  await ask('identityChange', { preview_hash, evidence: 'The same customer' })
}
