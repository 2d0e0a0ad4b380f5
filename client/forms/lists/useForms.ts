import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { addStar, getFormsOverview, removeStar } from '#client/forms/lists/data.ts'
import { useKnownForms } from '#client/forms/shared/useKnownForms.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormFigures } from '#common/forms/lists/functions.ts'

/** A form as its row and its card show it. */
export interface ListedForm {
  form: RecordOf<'Form'>
  /** The person looks after it. Others fill it in. */
  isManager: boolean
  /** Missing as long as nothing has come in. */
  figures?: FormFigures
  isStarred: boolean
  toggleStar: () => void
}

/** One answer for all who show something of it. */
const useFormsOverview = createSharedAnswers(
  (workspace_id: string) => getFormsOverview({ workspace_id, __fresh: true }),
  ({ entity }) => entity === 'FormResponse' || entity === 'Form',
)

/** The same forms as `useKnownForms` has, with what has come in for them and the person's stars. */
export function useForms(listId?: string) {
  const t = useText()
  const { workspace } = useWorkspaceAccess()
  const known = useKnownForms(listId)
  const stars = useRecords('FormStar', { limit: 1000 }, { isWhole: true }).records
  const overview = useFormsOverview(workspace?.id ?? '')
  const forms = known.forms.map(({ form, isManager }): ListedForm => {
    const own = stars.filter(({ form_id }) => form_id === form.id)
    const toggle = () => (own.length ? Promise.all(own.map(({ id }) => removeStar(id))) : addStar(form.id))
    return {
      form,
      isManager,
      figures: overview.answer?.by_form.find(({ form_id }) => form_id === form.id),
      isStarred: own.length > 0,
      toggleStar: () => void attempt(toggle, { failed: t('Could not update favorite') }),
    }
  })
  return { ...known, forms, overview }
}
