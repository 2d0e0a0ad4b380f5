import { useRecord } from '#client/core/data/useRecord.ts'
import { AcceptedTotal } from '#client/crm/commercial/AcceptedTotal.tsx'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'

/** A customer has accepted a quotation. In another workspace, what follows from that is done on its page. */
export default function InboxQuotation({ item, words }: Slots['InboxQuotation']) {
  const shell = useShellContext()
  const id = isElsewhere(shell, item.source_workspace_id) ? null : item.quoted?.id
  const { record: quotation } = useRecord('CrmRecord', id)
  return (
    <>
      {words}
      {quotation && (
        <div className="px-lg">
          <AcceptedTotal quotation={quotation} />
        </div>
      )}
    </>
  )
}
