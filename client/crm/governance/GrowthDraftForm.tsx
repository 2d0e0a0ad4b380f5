import type { ReactNode } from 'react'
import { saveGrowthDraft } from '#client/crm/governance/data.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import type { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { type GrowthDraftEntry, MOST_DRAFT_ENTRIES } from '#common/crm/governance/records.ts'

type Draft = ReturnType<typeof useCrmDraft<{ name: string }>>

interface GrowthDraftFormProps {
  draft: Pick<Draft, 'fields' | 'update' | 'run' | 'request' | 'problem' | 'isLocked' | 'isChanged' | 'discard'>
  nameLabel: string
  saveLabel: string
  /** What is to be looked at together. */
  entries: GrowthDraftEntry[]
  onSaved: (draftId: string) => void
  /** Where these come from. */
  children: ReactNode
}

/** Gives some changes a name, and saves them as a draft. */
export function GrowthDraftForm({ draft, nameLabel, saveLabel, entries, onSaved, children }: GrowthDraftFormProps) {
  const { name } = draft.fields
  return (
    <form
      className="flex flex-col gap-lg"
      onSubmit={async event => {
        event.preventDefault()
        const saved = await draft.run(saveGrowthDraft, { name, entries }, name)
        if (saved) onSaved(saved.id)
      }}
    >
      <fieldset disabled={draft.isLocked} className="flex flex-col gap-lg">
        <FormField label={nameLabel}>
          <Input dir="auto" maxLength={120} value={name} onChange={event => draft.update('name', event.target.value)} />
        </FormField>
        {children}
      </fieldset>
      <DraftFooter
        draft={draft}
        saveLabel={saveLabel}
        canSave={!!name.trim() && entries.length > 0 && entries.length <= MOST_DRAFT_ENTRIES}
      />
    </form>
  )
}
