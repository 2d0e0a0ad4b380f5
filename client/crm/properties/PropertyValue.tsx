import { useText } from '#client/crm/properties/copy.ts'
import { saveProperty } from '#client/crm/properties/data.ts'
import { HeldValue } from '#client/crm/properties/HeldValue.tsx'
import { type Holding, openPropertyHistory, openPropertyValue } from '#client/crm/properties/openPropertyValue.ts'
import { suggestionFor } from '#client/crm/properties/suggestionFor.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { PropertyValueRow } from '#common/crm/properties/functions.ts'

interface PropertyValueProps {
  row: PropertyValueRow
  holding: Holding
}

/** One property in a line: what it is called, what it holds, and what is special about that in one quiet word. */
export function PropertyValue({ row, holding }: PropertyValueProps) {
  const t = useText()
  const { titleOf, textOf, optionsOf } = useFieldWords()
  const { field, value, revision, canWrite } = row
  const { id: property_id, schema } = field.own!
  const asked = { ...holding, property_id }
  const write = useGovernanceWrite('CRM_PROPERTY', `${holding.target_id} ${property_id}`)
  const title = titleOf(field)
  const suggested = canWrite ? suggestionFor(row) : undefined
  const isEmpty = value === undefined || value === null
  const isChosenHere = canWrite && field.type === 'choice'
  const save = (next: unknown) => void write.run(saveProperty, { ...asked, revision, value: next }, title)

  function noteOf() {
    if (row.isRetired) return t('Retired')
    if (suggested !== undefined) return t('Suggested')
    if (field.type === 'formula') return isEmpty ? '' : t('Calculated from permitted inputs')
    const isFormer = [value].flat().some(each => typeof each === 'string' && !field.options?.includes(each))
    if (field.options && !isEmpty && isFormer)
      return schema.catalogRole === 'CATEGORY' ? t('Needs category review') : t('Former option')
    return canWrite || isEmpty ? '' : t('Read only')
  }
  return (
    <li>
      <bdi className="property-name">{title}</bdi>
      <span className={suggested === undefined ? 'property-held' : 'property-held text-muted'}>
        {isChosenHere ? (
          <ChoiceMenu
            value={typeof value === 'string' ? value : ''}
            options={optionsOf(field).map(([option, label]) => ({
              value: option,
              name: label,
              look: <bdi>{label}</bdi>,
            }))}
            onChange={next => next !== value && save(next)}
            onClear={schema.required ? undefined : () => save(null)}
          >
            {isEmpty && suggested === undefined ? (
              <Button variant="ghost" size="sm" disabled={write.isLocked} aria-label={t('Add: {0}', title)}>
                <RiridaPlus size={14} />
                {t('Add')}
              </Button>
            ) : (
              <button
                type="button"
                className="crm-fact-choice"
                disabled={write.isLocked}
                aria-label={`${title}: ${textOf(field, suggested ?? value)}`}
              >
                <bdi className="truncate">{textOf(field, suggested ?? value)}</bdi>
                <ChevronDownGlyph />
              </button>
            )}
          </ChoiceMenu>
        ) : isEmpty && suggested === undefined ? (
          canWrite && (
            <Button
              variant="ghost"
              size="sm"
              aria-label={t('Add: {0}', title)}
              onClick={() => openPropertyValue(asked)}
            >
              <RiridaPlus size={14} />
              {t('Add')}
            </Button>
          )
        ) : row.isUnavailable ? (
          t(
            'The original image is unavailable or changed. Select a current image or explicitly clear the value; history remains.',
          )
        ) : (
          <HeldValue row={{ ...row, value: suggested ?? value }} />
        )}
      </span>
      <small>{noteOf()}</small>
      <span className="property-tools">
        {suggested !== undefined && (
          <Button
            variant="secondary"
            size="sm"
            disabled={write.isLocked}
            aria-label={`${t('Save')}: ${title}`}
            onClick={() => save(suggested)}
          >
            {t('Save')}
          </Button>
        )}
        {!!revision && (
          <RiridaIconButton label={t('History: {0}', title)} onClick={() => openPropertyHistory(asked)}>
            <RiridaClock size={14} />
          </RiridaIconButton>
        )}
        {canWrite && !isChosenHere && (!isEmpty || suggested !== undefined) && (
          <RiridaIconButton label={t('Edit: {0}', title)} onClick={() => openPropertyValue(asked)}>
            <RiridaPencil size={14} />
          </RiridaIconButton>
        )}
      </span>
      <GovernanceStatus write={write} />
    </li>
  )
}
