import type { ReactNode } from 'react'
import { useText } from '#client/forms/lists/copy.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'

/** A form list without forms. `action` leads to the first one, for whoever may make it. */
export function FormListEmptyState({ action }: { action?: ReactNode }) {
  const t = useText()
  return (
    <AppEmptyState
      icon={RiridaForms}
      title={t('There are no forms in this list yet.')}
      description={
        action
          ? t('Create a new form in this list and, after publishing, fill it as many times as you need.')
          : t('Published forms that you can fill in stand here.')
      }
      action={action}
    />
  )
}
