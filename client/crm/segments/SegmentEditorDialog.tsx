import '#client/crm/segments/segments.css'
import { useState } from 'react'
import { ConditionGroupEditor } from '#client/automations/shared/conditions/ConditionGroupEditor.tsx'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useFieldConditions } from '#client/crm/records/shared/fields/useFieldConditions.ts'
import { useText } from '#client/crm/segments/copy.ts'
import { saveSegment } from '#client/crm/segments/data.ts'
import { SegmentRecordFilters } from '#client/crm/segments/SegmentRecordFilters.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { flattenConditions, toGroup } from '#common/automations/model/conditionGroups.ts'
import { missingConditionInputs } from '#common/automations/model/conditionRules.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'
import { MOST_SEGMENT_CONDITIONS, type SegmentDefinition } from '#common/crm/segments/records.ts'

interface SegmentEditorDialogProps {
  existing?: RecordOf<'CrmSegment'>
  onSaved: (segment: RecordOf<'CrmSegment'>) => void
  onClose: () => void
}

const everybody: SegmentDefinition = { customers: null, records: [] }

/** Says which customers belong together: what they are like, and what there is for them. */
export default function SegmentEditorDialog({ existing, onSaved, onClose }: SegmentEditorDialogProps) {
  const t = useText()
  const [opened] = useState(existing)
  const { record = opened } = useRecord('CrmSegment', opened?.id)
  // For somebody else, "Only me" would be the one who made it.
  const { user } = useAuth()
  const isOwn = !record || record.created_by === user?.email
  const { name: standing = '', visibility: shown = 'PERSONAL', definition = everybody } = record ?? {}
  const draft = useCrmDraft('CRM_SEGMENT', { name: standing, visibility: shown, ...definition }, opened?.id)
  const { name, visibility, customers, records } = draft.fields
  const known = useFieldConditions('CUSTOMER')
  // Nobody in the archive belongs to a segment.
  const offered = { ...known, fields: known.fields.filter(({ value }) => value !== 'archived_at') }
  const conditions = flattenConditions(customers)
  const isWhole = conditions.every(condition => !missingConditionInputs(condition).length)
  const count = conditions.length + records.length

  async function save() {
    const fields: Records['CrmSegment'] = { name: name.trim(), visibility, definition: { customers, records } }
    const about = record && { segment_id: record.id, revision: record.record_revision }
    onSaved(await draft.request.send(saveSegment, { ...about, ...fields }, fields.name))
  }
  return (
    <DraftDialog
      title={opened ? t('Edit segment') : t('New customer segment')}
      saveLabel={t('Save')}
      canSave={!!name.trim() && isWhole && count <= MOST_SEGMENT_CONDITIONS}
      draft={draft}
      save={save}
      otherAction={draft.isChanged ? { label: t('Discard draft'), does: draft.discard } : undefined}
      onClose={onClose}
      className="segment-editor"
    >
      {draft.overtaken.length > 0 && (
        <Notice>{t('Somebody else has changed this too. If you save, yours replaces it.')}</Notice>
      )}
      <div className="flex flex-wrap gap-lg">
        <FormField label={t('Name')} className="min-w-[200px] flex-1">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
            autoFocus={!opened}
            dir="auto"
            maxLength={120}
            value={name}
            onChange={event => draft.update('name', event.target.value)}
          />
        </FormField>
        {isOwn && (
          <ChoiceField
            label={t('Who sees it')}
            value={visibility}
            onChange={value => draft.update('visibility', value)}
            options={[
              ['PERSONAL', t('Only me')],
              ['WORKSPACE', t('Everybody who uses the CRM')],
            ]}
          />
        )}
      </div>
      <fieldset>
        <legend className="rd-label">{t('Customers')}</legend>
        <div className="rule-group">
          {!conditions.length && <RuleLine isSmall>{t('All customers')}</RuleLine>}
          <ConditionGroupEditor
            group={toGroup(customers)}
            offered={offered}
            onChange={next => draft.update('customers', next.conditions.length ? next : null)}
          />
        </div>
        {!isWhole && <p className="rd-hint">{t('Fill in what each condition compares with.')}</p>}
      </fieldset>
      {records.map((condition, at) => (
        <SegmentRecordFilters
          key={at}
          condition={condition}
          onChange={next => draft.update('records', records.with(at, next))}
          onRemove={() => draft.update('records', records.toSpliced(at, 1))}
        />
      ))}
      <div className="segment-add">
        <span>{t('And at least one')}</span>
        {CRM_RECORD_KINDS.map(kind => (
          <button
            key={kind}
            type="button"
            className="automation-add"
            disabled={count >= MOST_SEGMENT_CONDITIONS}
            onClick={() => draft.update('records', [...records, { kind, filters: {} }])}
          >
            <RiridaPlus size={14} />
            {{ LEAD: t('lead'), DEAL: t('deal'), TICKET: t('ticket'), QUOTE: t('quotation') }[kind]}
          </button>
        ))}
      </div>
    </DraftDialog>
  )
}
