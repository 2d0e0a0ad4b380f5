import { useText } from '#client/automations/process/copy.ts'
import type { ProcessDraft } from '#client/automations/process/processDraft.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { SpaceNeeded } from '#client/forms/shared/SpaceNeeded.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { NEW_LIST } from '#common/automations/process/processPlan.ts'

interface Named {
  id: string
  name?: string | null
}

interface ProcessPlacesProps {
  draft: ProcessDraft
  formLists: readonly Named[]
  spaces: readonly Named[]
  onChange: (patch: Partial<ProcessDraft>) => void
}

/** Where the answers of the forms lie, and the lists that are made with the process. */
export function ProcessPlaces({ draft, formLists, spaces, onChange }: ProcessPlacesProps) {
  const t = useText()
  const { canManageLists, canManageSpaces } = useWorkspaceAccess()
  const { formListId, formSpaceId, plan } = draft
  const makesList = formListId === NEW_LIST || plan?.steps.some(({ listId }) => listId === NEW_LIST)
  if (!formLists.length && !spaces.length)
    return canManageLists && canManageSpaces ? (
      <SpaceNeeded />
    ) : (
      <Notice>
        {t(
          'The answers need a form list, and there is none that you can open. Ask somebody who manages lists for one.',
        )}
      </Notice>
    )
  return (
    <div className="process-details">
      <FormField label={t('Where the answers lie')}>
        <Select value={formListId} onValueChange={formListId => onChange({ formListId })}>
          <SelectTrigger>
            <SelectValue placeholder={t('Choose a form list')} />
          </SelectTrigger>
          <SelectContent>
            {formLists.map(({ id, name }) => (
              <SelectItem key={id} value={id}>
                {name}
              </SelectItem>
            ))}
            {spaces.length > 0 && <SelectItem value={NEW_LIST}>{t('New form list')}</SelectItem>}
          </SelectContent>
        </Select>
      </FormField>
      {makesList && (
        <FormField label={t('Space of the new lists')}>
          <Select value={formSpaceId ?? spaces[0]?.id} onValueChange={formSpaceId => onChange({ formSpaceId })}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {spaces.map(({ id, name }) => (
                <SelectItem key={id} value={id}>
                  {name}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </FormField>
      )}
    </div>
  )
}
