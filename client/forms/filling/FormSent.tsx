import { Link, Navigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/filling/copy.ts'
import { OfficialNumber } from '#client/office/shared/OfficialNumber.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { AllDoneDrawing } from '#client/ui/kit/drawings.tsx'

interface FormSentProps {
  name: string
  /** The official numbers by which the sender can ask about it. */
  numbers?: string[]
  /** They still have to pay, and go on there. */
  checkout_url?: string
  /** What was sent, for those who may look it up. */
  responseId?: string
  onAgain?: () => void
}

/** Takes the place of a form that has been sent. Whoever was asked for it goes on with what else waits for them. */
export function FormSent({ name, numbers = [], checkout_url, responseId, onAgain }: FormSentProps) {
  const t = useText()
  if (checkout_url) return <Navigate to={new URL(checkout_url).pathname} replace />
  return (
    <div className="filling-sheet">
      <AppEmptyState
        illustration={<AllDoneDrawing />}
        title={t('Form submitted')}
        description={
          <>
            <bdi>{name}</bdi>
            <br />
            {t('Thank you. Your answers have arrived.')}
            {numbers.length > 0 && (
              <>
                <br />
                {t('Your number:')} <OfficialNumber>{numbers.join(' · ')}</OfficialNumber>
              </>
            )}
          </>
        }
        action={
          <div className="flex flex-wrap justify-center gap-sm">
            {responseId && (
              <Button variant="secondary" asChild>
                <Link to={createPageUrl('FormResponseViewer', { response_id: responseId })}>{t('Your response')}</Link>
              </Button>
            )}
            {onAgain ? (
              <Button variant="secondary" onClick={onAgain}>
                {t('Fill in another')}
              </Button>
            ) : (
              <Button variant="secondary" asChild>
                <Link to="/Inbox">{t('Inbox')}</Link>
              </Button>
            )}
          </div>
        }
      />
    </div>
  )
}
