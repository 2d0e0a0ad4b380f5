import { useRecords } from '#client/core/data/useRecords.ts'
import { openDoc } from '#client/documents/shared/openDoc.ts'
import { useNewDoc } from '#client/documents/shared/useNewDoc.ts'
import { FilterSelect } from '#client/planning/shared/FilterSelect.tsx'
import { useText } from '#client/sprints/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface DocOfEventProps {
  value?: string | null
  sprint: RecordOf<'Sprint'>
  /** What a new one is called. */
  title: string
  onChange: (id: string | null) => void
}

/** The document of an event, such as its minutes. */
export function DocOfEvent({ value, sprint, title, onChange }: DocOfEventProps) {
  const t = useText()
  const { id, space_id, workspace_id } = sprint
  const search = { sort: '-updated_date', limit: 1000, projection: 'doc_list' } as const
  const { records, isLoading } = useRecords('Doc', search, { workspaceId: workspace_id ?? undefined })
  const { createDoc, isSending } = useNewDoc(id)

  const open = (doc: string) => openDoc({ id: doc, title: t('Event document') })
  async function create() {
    const place = { workspace_id: workspace_id ?? undefined, scope_type: 'SPACE', scope_id: space_id } as const
    await attempt(
      async () => {
        const doc = await createDoc(place, title)
        onChange(doc.id)
        open(doc.id)
      },
      { failed: t('Could not create document.') },
    )
  }
  return (
    <div className="grid justify-items-start gap-xs">
      <div className="w-full">
        <FilterSelect
          label={t('Link a document')}
          value={value ?? ''}
          all={t('No link')}
          isLoading={isLoading}
          groups={[{ items: records.map(doc => ({ value: doc.id, name: doc.title })) }]}
          onChange={chosen => onChange(chosen || null)}
        />
      </div>
      {value ? (
        <Button type="button" variant="link" onClick={() => open(value)}>
          {t('Edit document')}
        </Button>
      ) : (
        <Button type="button" variant="link" busy={isSending} onClick={() => void create()}>
          {t('Create event document')}
        </Button>
      )}
    </div>
  )
}
