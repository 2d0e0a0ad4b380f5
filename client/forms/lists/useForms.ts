import { useSyncExternalStore } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { addStar, getFormsOverview, removeStar } from '#client/forms/lists/data.ts'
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

const known = new Map<string, ReturnType<typeof createLiveAnswer<Awaited<ReturnType<typeof getFormsOverview>>>>>()

/** One answer for all who show something of it. */
function useFormsOverview(workspace_id: string) {
  const key = `${getAccountId()} ${workspace_id}`
  const live =
    known.get(key) ??
    createLiveAnswer(
      () => getFormsOverview({ workspace_id, __fresh: true }),
      ({ entity }) => entity === 'FormResponse' || entity === 'Form',
    )
  known.set(key, live)
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}

/** The forms that somebody looks after or can fill in, all or those of one list, the latest change first. */
export function useForms(listId?: string) {
  const t = useText()
  const { workspace, roleTier } = useWorkspaceAccess()
  const { user } = useAuth()
  const query = listId ? { target_list_id: listId } : {}
  const { records, ...reading } = useRecords(
    'Form',
    { query, sort: '-updated_date', limit: 200, projection: 'row' },
    { isWhole: true },
  )
  const stars = useRecords('FormStar', { limit: 1000 }, { isWhole: true }).records
  const overview = useFormsOverview(workspace?.id ?? '')
  const forms = records.flatMap((form): ListedForm[] => {
    const isManager = roleTier === 'owner' || form.created_by === user?.email
    if (!isManager && (form.status !== 'PUBLISHED' || form.is_archived)) return []
    const own = stars.filter(({ form_id }) => form_id === form.id)
    const toggle = () => (own.length ? Promise.all(own.map(({ id }) => removeStar(id))) : addStar(form.id))
    return [
      {
        form,
        isManager,
        figures: overview.answer?.by_form.find(({ form_id }) => form_id === form.id),
        isStarred: own.length > 0,
        toggleStar: () => void attempt(toggle, { failed: t('Could not update favorite') }),
      },
    ]
  })
  return { ...reading, forms, overview }
}
