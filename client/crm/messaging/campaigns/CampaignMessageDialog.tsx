import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CampaignOutcomeReviewForm } from '#client/crm/messaging/campaigns/CampaignOutcomeReviewForm.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import {
  checkCampaignMessage,
  readCampaignMessage,
  reviewCampaignMessage,
} from '#client/crm/messaging/campaigns/data.ts'
import { MessageFacts } from '#client/crm/messaging/campaigns/MessageFacts.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import { asItLeft } from '#common/crm/messaging/campaigns/asItLeft.ts'

interface CampaignMessageDialogProps {
  view: CampaignView
  run_id: string
  recipient_id: number
  onClose: () => void
}

/** What one customer got, and what is known of that. */
export default function CampaignMessageDialog({ view, run_id, recipient_id, onClose }: CampaignMessageDialogProps) {
  const t = useText()
  const { stateOf } = view.useWords()
  const place = { run_id, recipient_id }
  const {
    answer: message,
    error,
    reload,
    refresh,
  } = useAnswer(
    () => readCampaignMessage({ ...place, __fresh: true }),
    ({ entity, id }) => entity === 'CrmCampaignRun' && id === run_id,
    `${run_id} ${recipient_id}`,
  )
  const { record: run } = useRecord('CrmCampaignRun', run_id)
  // Of texts the words themselves are kept.
  const letter = run && message?.channel === 'EMAIL' && (
    <view.Letter run={asItLeft(run, message)} recipient={message.reader} />
  )
  const [isReviewing, setIsReviewing] = useState(false)
  const [isChecking, setIsChecking] = useState(false)
  const [problem, setProblem] = useProblem()
  async function check() {
    setIsChecking(true)
    setProblem(undefined)
    await checkCampaignMessage(place).catch(setProblem)
    setIsChecking(false)
    refresh()
  }
  if (isReviewing && message)
    return (
      <CampaignOutcomeReviewForm
        message={message}
        letter={letter}
        subject={`${run_id} ${recipient_id}`}
        others={(run?.counts.UNKNOWN ?? 1) - 1}
        isRunning={run?.controlState === 'ACTIVE'}
        send={(request, typed, isForAll) =>
          request.send(reviewCampaignMessage, { ...place, ...typed, isForAll }, message.destination ?? '')
        }
        onClose={() => {
          setIsReviewing(false)
          refresh()
        }}
      />
    )
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{message ? stateOf(message.state) : t('Original campaign message')}</DialogTitle>
        </DialogHeader>
        <div className="mt-lg grid gap-md">
          <ErrorNotice error={error} onRetry={reload} />
          <ErrorNotice error={problem} />
          {message && <MessageFacts message={message} letter={letter} />}
          {isChecking && <output>{t('Checking the original provider receipt…')}</output>}
        </div>
        <DialogFooter>
          {message?.customer && (
            <Button asChild variant="ghost" className="me-auto">
              <Link
                to={createPageUrl('CRM', {
                  section: sectionOfCustomer(message.customer.kind),
                  customer: message.customer.id,
                })}
                onClick={onClose}
              >
                {t('Open native customer')}
              </Link>
            </Button>
          )}
          {message?.canCheckReceipt && (
            <Button variant="ghost" busy={isChecking} onClick={() => void check()}>
              {t('Check delivery')}
            </Button>
          )}
          {message?.canReconcile && (
            <Button variant="outline" disabled={isChecking} onClick={() => setIsReviewing(true)}>
              {t('Review send outcome')}
            </Button>
          )}
          <Button variant="secondary" onClick={onClose}>
            {t('Close')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
