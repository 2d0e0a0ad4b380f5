import { useText } from '#client/forms/lists/copy.ts'
import { useKnownForms } from '#client/forms/shared/useKnownForms.ts'

/** How many forms somebody finds in a form list. */
export function FormCount({ listId }: { listId: string }) {
  const t = useText()
  const { forms, isLoading, error } = useKnownForms(listId)
  if (!forms.length && (isLoading || error)) return null
  return forms.length === 1 ? t('1 form') : t('{0} forms', forms.length)
}
