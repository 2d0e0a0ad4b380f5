import { Suspense } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { acknowledgeNotice, pendingNotice } from '#client/office/notices/data.ts'

const FormalNoticeDialog = lazyPage(() => import('#client/office/notices/FormalNoticeDialog.tsx'), 'FormalNoticeDialog')

/** Covers all pages of the workspace for as long as the person has a notice to acknowledge. */
export default function FormalNoticeCompanion() {
  const { workspace, accountId, officeOrganizationAvailable } = useWorkspaceAccess()
  return workspace && officeOrganizationAvailable && <PendingFormalNotice key={`${accountId}:${workspace.id}`} />
}

const readPending = () => pendingNotice({ __fresh: true })

function PendingFormalNotice() {
  const { answer, show } = useAnswer(readPending, ({ entity }) => entity === 'FormalNoticeReceipt')
  const notice = answer?.notice
  if (!notice) return null

  async function acknowledge(notice_id: string) {
    await acknowledgeNotice({ notice_id })
    show({ answer: await readPending() })
  }
  return (
    <Suspense>
      <FormalNoticeDialog key={notice.id} notice={notice} onAcknowledge={() => acknowledge(notice.id)} />
    </Suspense>
  )
}
