import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { useRequestName } from '#client/ui/requests/useRequestName.ts'

/** Names a request where there is one only now and then. */
export function RequestTitle({ request }: { request: OpenRequest }) {
  return <bdi>{useRequestName(request)}</bdi>
}
