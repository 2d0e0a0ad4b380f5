import { useRecord } from '#client/core/data/useRecord.ts'
import { RequestRow } from '#client/sharing/RequestRow.tsx'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Somebody asks for access, and whoever reads of it decides there. */
export default function InboxAccessRequest({ item, words }: Slots['InboxAccessRequest']) {
  const workspaceId = item.source_workspace_id ?? undefined
  const id = new URLSearchParams(item.url?.split('?')[1]).get('request')
  const { record: request } = useRecord('ItemAccessRequest', id, { workspaceId })
  const { members } = useMemberDirectory(workspaceId)
  return (
    <>
      {words}
      {request && (
        <ul className="px-lg">
          <RequestRow request={request} person={members.find(({ email }) => email === request.requester_email)} />
        </ul>
      )}
    </>
  )
}
