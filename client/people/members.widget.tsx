import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/people/copy.ts'
import { InlineLookupForm } from '#client/ui/widgets/InlineLookupForm.tsx'

/** Finds somebody of the workspace. */
export default function MembersWidget() {
  const t = useText()
  return (
    <InlineLookupForm
      label={t('Name')}
      action={t('Find')}
      maxLength={120}
      addressOf={typed => (typed.trim() ? createPageUrl('Members', { search: typed.trim() }) : undefined)}
    />
  )
}
