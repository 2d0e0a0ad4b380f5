import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RecordFilterFields } from '#client/crm/records/shared/filters/RecordFilterFields.tsx'
import { recordPlaces } from '#client/crm/records/shared/recordGroups.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { useText } from '#client/crm/segments/copy.ts'
import { useSegmentWords } from '#client/crm/segments/useSegmentWords.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { SegmentRecordCondition } from '#common/crm/segments/records.ts'

interface SegmentRecordFiltersProps {
  condition: SegmentRecordCondition
  onChange: (condition: SegmentRecordCondition) => void
  onRemove: () => void
}

/** What one of a customer's leads, deals, quotations or tickets has to be like. */
export function SegmentRecordFilters({ condition, onChange, onRemove }: SegmentRecordFiltersProps) {
  const t = useText()
  const { language } = useLanguage()
  const { atLeastOne } = useSegmentWords()
  const { pipelines } = useRecordWords()
  const { kind, filters } = condition
  const chosen = pipelines.filter(({ id, archived }) => (filters.pipeline_id ? id === filters.pipeline_id : !archived))
  return (
    <fieldset className="segment-record">
      <legend>{atLeastOne[kind]}</legend>
      <RiridaIconButton label={t('Remove condition')} onClick={onRemove}>
        <CloseGlyph />
      </RiridaIconButton>
      <RecordFilterFields
        kind={kind}
        places={recordPlaces(kind, chosen, language)}
        filters={filters}
        onChange={filters => onChange({ kind, filters })}
        isWhole
      />
    </fieldset>
  )
}
