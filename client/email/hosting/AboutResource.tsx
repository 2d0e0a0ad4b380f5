import { useResourceLabels } from '#client/email/hosting/useResourceLabels.ts'
import type { ShownResource } from '#common/email/hosting/functions.ts'

/** What an address is called, what it is, and whose. Most have the name of their owner. */
export function AboutResource({ resource }: { resource: ShownResource }) {
  const { kindOf } = useResourceLabels()
  const { name, ownerName } = resource
  return (
    <>
      <bdi>{name}</bdi> · {kindOf(resource)}
      {ownerName !== name && (
        <>
          {' · '}
          <bdi>{ownerName}</bdi>
        </>
      )}
    </>
  )
}
