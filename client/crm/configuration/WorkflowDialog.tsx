import { isAxiosError } from 'axios'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import type { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Configured } from '#common/crm/configuration/definitions.ts'

interface WorkflowDialogProps {
  title: string
  /** As it stands now, if it is no new one. */
  record: RecordOf<'CrmPipeline'> | RecordOf<'CrmQueue'> | undefined
  draft: Pick<
    ReturnType<typeof useCrmDraft<{ name: string; key: string }>>,
    'fields' | 'request' | 'isChanged' | 'discard'
  > & {
    overtaken: readonly string[]
    update: (name: 'name' | 'key', value: string) => void
  }
  canSave?: boolean
  configure: (input: Configured) => Promise<unknown>
  onClose: () => void
  className?: string
  children: ReactNode
}

/** What the server says about the deals or tickets that have to leave first: where they are listed. */
const listInTheWay = (problem: unknown) =>
  isAxiosError<{ list?: Record<string, string | boolean> }>(problem) ? problem.response?.data?.list : undefined

/** What pipelines and queues have in common: a name, a code, and that they can be put away. */
export function WorkflowDialog(props: WorkflowDialogProps) {
  const { title, record, draft, canSave = true, configure, onClose, className, children } = props
  const t = useText()
  const { name, key } = draft.fields
  const save = (archived: boolean) =>
    configure({
      id: record?.id,
      revision: record?.record_revision,
      name: name.trim(),
      key: key.trim() || undefined,
      archived,
    })
  const isArchived = !!record?.archived

  return (
    <DraftDialog
      title={title}
      saveLabel={t('Save')}
      canSave={!!name.trim() && canSave}
      draft={draft}
      save={() => save(isArchived)}
      otherAction={
        draft.isChanged
          ? { label: t('Discard draft'), does: draft.discard }
          : record && { label: isArchived ? t('Restore') : t('Archive'), does: () => save(!isArchived) }
      }
      onClose={onClose}
      wayOn={problem => {
        const list = listInTheWay(problem)
        return (
          list && (
            <Button size="sm" variant="secondary" asChild>
              <Link to={createPageUrl('CRM', list)} onClick={onClose}>
                {t('Show them')}
              </Link>
            </Button>
          )
        )
      }}
      className={className}
    >
      {draft.overtaken.length > 0 && (
        <Notice>{t('Somebody else has changed this too. If you save, yours replaces it.')}</Notice>
      )}
      <div className="flex flex-wrap gap-lg">
        <FormField label={t('Name')} className="min-w-[200px] flex-1">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
            autoFocus={!record}
            dir="auto"
            maxLength={120}
            value={name}
            onChange={event => draft.update('name', event.target.value)}
          />
        </FormField>
        <FormField label={t('Code')} className="w-[160px]">
          <Input
            dir="ltr"
            maxLength={60}
            placeholder={t('From the name')}
            value={key}
            onChange={event => draft.update('key', event.target.value)}
          />
        </FormField>
      </div>
      {children}
    </DraftDialog>
  )
}
