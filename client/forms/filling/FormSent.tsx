import { Link } from 'react-router'
import { useText } from '#client/forms/filling/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { AllDoneDrawing } from '#client/ui/kit/drawings.tsx'

/** Takes the place of a form that has been sent. Whoever was asked for it goes on with what else waits for them. */
export function FormSent({ name, onAgain }: { name: string; onAgain?: () => void }) {
  const t = useText()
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
          </>
        }
        action={
          onAgain ? (
            <Button variant="secondary" onClick={onAgain}>
              {t('Fill in another')}
            </Button>
          ) : (
            <Button variant="secondary" asChild>
              <Link to="/Inbox">{t('Inbox')}</Link>
            </Button>
          )
        }
      />
    </div>
  )
}
