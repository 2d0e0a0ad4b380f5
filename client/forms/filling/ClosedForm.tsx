import '#client/forms/filling/Filling.css'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { useText } from '#client/forms/filling/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'

/** Stands for a form that takes no answers, is gone, or was never there: who may not know it learns no more. */
export function ClosedForm({ error }: { error?: unknown }) {
  const t = useText()
  return (
    <AppEmptyState
      illustration={<LockedDrawing />}
      title={
        refusalCode(error) === 'FORM_RESTS'
          ? t('The process that this form begins rests now')
          : t('This form is not open')
      }
      description={t('Whoever has sent you the link can tell you more.')}
    />
  )
}
