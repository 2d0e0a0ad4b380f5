import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { getFormWork } from '#client/forms/workflow/data.ts'
import { FormCorrespondenceDetails } from '#client/forms/workflow/FormCorrespondenceDetails.tsx'
import { ReferralNoteDialog } from '#client/forms/workflow/ReferralNoteDialog.tsx'
import { ResponseViewer } from '#client/forms/workflow/ResponseViewer.tsx'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** Work that a form gives to somebody, to be done there, or news of a response. */
export default function InboxForm({ item, words }: Slots['InboxForm']) {
  const { assignment_id: assignment, response_id: response } = item.metadata ?? {}
  if (typeof response === 'string') return <ResponseViewer key={response} responseId={response} missing={words} />
  if (typeof assignment === 'string') return <Work key={assignment} id={assignment} words={words} />
  return words
}

function Work({ id, words }: { id: string; words: Slots['InboxForm']['words'] }) {
  const t = useText()
  const { formatDate } = useDates()
  const { answer: work, error, reload, refresh } = useAnswer(() => getFormWork({ assignmentId: id, __fresh: true }))
  const [isClosing, setClosing] = useState(false)
  const { status } = (error ?? {}) as { status?: number }
  if (status === 403 || status === 404) return words
  if (!work) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />

  const { assignment, subject, registration_refs, is_summary } = work
  const { assignment_type: type, response_id: responseId, instruction, due_at } = assignment
  const isOpen = assignment.status === 'PENDING'
  if (assignment.status === 'CANCELLED' && type === 'FORM') return words
  if (responseId && !is_summary) return <ResponseViewer responseId={responseId} missing={words} />
  return (
    <div className="inbox-ui-detail-scroll flex flex-col items-start gap-lg overflow-auto p-lg">
      <h2 className="type-h3">
        <bdi>{subject}</bdi>
      </h2>
      <FormCorrespondenceDetails response={{ registration_refs }} />
      {instruction && (
        <p dir="auto" className="whitespace-pre-line">
          {instruction}
        </p>
      )}
      {due_at && <p className="text-muted">{t('Due {0}', formatDate(due_at))}</p>}
      {isOpen && type === 'FORM' && (
        <Button asChild>
          <Link to={`/FormSubmission?assignmentId=${id}`}>{t('Fill in')}</Link>
        </Button>
      )}
      {isOpen && is_summary && <Button onClick={() => setClosing(true)}>{t('Record result')}</Button>}
      {isClosing && (
        <ReferralNoteDialog
          referral={assignment}
          onClose={() => {
            setClosing(false)
            refresh()
          }}
        />
      )}
    </div>
  )
}
