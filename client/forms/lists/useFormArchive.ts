import { entities } from '#client/core/data/entities.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { countFormResponses } from '#client/forms/lists/data.ts'
import { useRequestsEnd } from '#client/forms/lists/useRequestsEnd.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Puts a form away, or brings it back. Asks first if people are still to fill it in. */
export function useFormArchive({ id, is_archived = false }: Pick<RecordOf<'Form'>, 'id' | 'is_archived'>) {
  const t = useText()
  const requestsEnd = useRequestsEnd()
  const { confirm } = useAppDialogs()
  async function archive() {
    const { requests } = await countFormResponses({ form_id: id, __fresh: true })
    const title = t('Archive form')
    if (!requests || (await confirm({ title, description: requestsEnd(requests), confirmLabel: title })))
      await entities.Form.update(id, { is_archived: true })
  }
  return () =>
    attempt(is_archived ? () => entities.Form.update(id, { is_archived: false }) : archive, {
      failed: t('Failed to save form'),
    })
}
