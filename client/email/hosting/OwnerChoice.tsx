import { useText } from '#client/email/hosting/copy.ts'
import { chooseOwner, usePossibleOwners } from '#client/email/hosting/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { ShownResource } from '#common/email/hosting/functions.ts'

/** Whose a mailbox is, for whoever gives out the addresses. Its rules open to nobody else. */
export function OwnerChoice({ resource }: { resource: ShownResource }) {
  const t = useText()
  const { id: resource_id, revision, ownerUserId } = resource
  const { answer: people = [] } = usePossibleOwners(resource_id)
  const isThere = people.some(({ id }) => id === ownerUserId)
  if (people.length <= Number(isThere)) return null // there is no other
  const choose = (ownerUserId: string) =>
    attempt(() => chooseOwner({ resource_id, revision, ownerUserId }), { failed: t('The owner has not changed') })
  return (
    <ChoiceField
      label={t('Owner')}
      hint={t('Automatic replies, forwarding and what the filter keeps back are up to them.')}
      placeholder={t('Choose who owns this address.')}
      value={isThere ? ownerUserId : ''}
      onChange={next => void choose(next)}
      options={people.map(({ id, name }) => [id, name] as const)}
    />
  )
}
