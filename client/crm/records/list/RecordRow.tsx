/*
 * Draws one record of a list, as a table row or, on a phone, as a two-line card. Both layouts
 * share the same head: checkbox, status circle, title and marks. What the list has in common, such
 * as columns, places, the selection and the select and rename actions, comes from the list
 * context, while the row itself remembers only whether its title is being edited. The cells are
 * filled by column name, and the title form reports back through a single callback that also ends
 * the editing.
 */
import { type SubmitEvent, useRef, useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { OwnCell } from '#client/crm/properties/shared/OwnCell.tsx'
import { RecordMenu } from '#client/crm/records/actions/RecordMenu.tsx'
import { useText } from '#client/crm/records/list/copy.ts'
import { PriorityBadge } from '#client/crm/records/list/PriorityBadge.tsx'
import { RecordAmount, RecordOwner } from '#client/crm/records/list/RecordFacts.tsx'
import { MOST_SELECTED, useRecordList } from '#client/crm/records/list/recordListContext.ts'
import { StageMenu } from '#client/crm/records/list/StageMenu.tsx'
import { ClosingDay } from '#client/crm/records/shared/ClosingDay.tsx'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { placeOfRecord } from '#client/crm/records/shared/recordGroups.ts'
import { ReplacedMark } from '#client/crm/records/shared/ReplacedMark.tsx'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { fieldTitle } from '#common/crm/records/fields.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** One record of a list. On a phone it stands in two lines. */
export function RecordRow({ record }: { record: CrmRecord }) {
  const t = useText()
  const { section } = useCrmPage()
  const { columns, isPhone, places, selected, select, rename } = useRecordList()
  const [isRenaming, setIsRenaming] = useState(false)
  // Holds whether Shift was down at the last click, because the change callback of the checkbox
  // passes on only the new value. This relies on the click handler running before the change
  // handler. A ref is enough, since nothing drawn depends on it.
  const isRange = useRef(false)
  const { canEdit, canShare, level } = useRecordLevel(record)
  const { isLocked } = useFieldAccess()
  // Moving takes three things at once: the right to edit, a record of kind DEAL and an unlocked
  // `stage_id`. A record of another kind gets no stage menu, however much the user may edit.
  const canMove = canEdit && record.kind === 'DEAL' && !isLocked('stage_id')
  // Compared by id and not by object, so a row stays checked when the list holds a newer copy of
  // the record. A selected row can be unchecked even at the limit or without the right to share,
  // because the checkbox is disabled only for rows that are not selected.
  const isSelected = selected.some(({ id }) => id === record.id)
  // Undefined when no place has the record's group id, hence the optional access to its look
  // further down.
  const place = places.find(({ id }) => id === placeOfRecord(record))
  // The fallback is for display only. The lock icon and the rename form look at `record.title`
  // itself, so the placeholder text never ends up as an edited title. The checkbox label falls
  // back to the id instead, which keeps untitled rows apart for a screen reader.
  const title = record.title || t('Restricted title')
  const head = (
    <>
      <div className="record-pick">
        <Checkbox
          className="row-table-ring"
          aria-label={t('Select: {0}', record.title || record.id)}
          checked={isSelected}
          disabled={!isSelected && (!canShare || selected.length >= MOST_SELECTED)}
          onClick={({ shiftKey }) => (isRange.current = shiftKey)}
          onCheckedChange={chosen => select(record, chosen, isRange.current)}
        />
        <StatusProgressCircle status={place?.look} size={isPhone ? 22 : 16} aria-hidden />
      </div>
      {isRenaming ? (
        <TitleForm
          title={record.title}
          onEnd={next => {
            // The form closes whatever the outcome. Cancel and Escape call back without a title,
            // which leaves the record alone.
            setIsRenaming(false)
            // Only a real change is sent. The form trims first, so typing "Acme " over "Acme"
            // arrives as "Acme" and renames nothing.
            if (next && next !== record.title) rename(record, next)
          }}
        />
      ) : (
        <>
          <Link
            to={createPageUrl('CRM', { section, record: record.id })}
            dir="auto"
            className="row-table-title ltr:text-left rtl:text-right"
          >
            {!record.title && <RiridaLock size={14} className="me-xs inline" />}
            {title}
          </Link>
          {!isPhone && <PriorityBadge priority={record.priority} />}
          <ReplacedMark record={record} />
          {level !== 'VIEW' && !isPhone && (
            <span className="row-table-tools">
              {canEdit && !isLocked('title') && (
                <RiridaIconButton
                  label={t('Edit title: {0}', title)}
                  data-row-key="rename"
                  onClick={() => setIsRenaming(true)}
                >
                  <RiridaPencil size={14} />
                </RiridaIconButton>
              )}
              {canMove && <StageMenu record={record} />}
              <RecordMenu record={record} isAlone />
            </span>
          )}
        </>
      )}
    </>
  )
  const look = classNames('row-table-row record-row', isSelected && 'is-selected', isPhone && 'row-card')
  // The card shows a fixed choice instead of all columns: customer and priority are there
  // regardless of `columns`, the owner only if its column is chosen, and the last update takes the
  // place of an amount that is not. With only `owner` chosen, it shows customer, priority, owner
  // and last update.
  if (isPhone)
    return (
      <li className={look}>
        {head}
        <div className="record-card-line">
          <RecordCell column="customer" record={record} />
          <PriorityBadge priority={record.priority} />
          {columns.includes('owner') && <RecordCell column="owner" record={record} />}
          {columns.includes('amount') ? (
            <RecordCell column="amount" record={record} />
          ) : (
            <RecordCell column="updatedAt" record={record} />
          )}
          {canMove && <StageMenu record={record} />}
        </div>
      </li>
    )
  return (
    <li className={look}>
      <div className="row-table-name">{head}</div>
      {columns.map(column => (
        <RecordCell key={column} column={column} record={record} />
      ))}
    </li>
  )
}

function RecordCell({ column, record }: { column: string; record: CrmRecord }) {
  const { language } = useLanguage()
  const { places, hasNames } = useRecordList()
  const customer = useCustomerName(record.customer_id)
  // Undefined for a column that no field of this kind of record claims. Such a cell gets no hidden
  // field name in front of it.
  const field = useFields(record.kind).find(each => each.column === column)
  // Functions rather than elements, so that only the cell of the asked column is built. The keys
  // are column names and also end up in the class name `record-…`.
  const cells: Record<string, () => React.ReactNode> = {
    customer: () => <bdi className="truncate">{customer}</bdi>,
    status: () => <bdi className="truncate">{places.find(({ id }) => id === placeOfRecord(record))?.label}</bdi>,
    amount: () => <RecordAmount amount={record.amount} currency={record.currency} />,
    expectedClose: () => <ClosingDay record={record} />,
    owner: () => <RecordOwner email={record.owner_email} hasName={hasNames} />,
    updatedAt: () => <UpdatedAt record={record} />,
  }
  // Tried in order: a cell from the table above, then a field marked as `own`, then the plain text
  // of the field. `??` moves on only from null or undefined. A column with neither a cell nor a
  // field leaves the span empty.
  return (
    <span className={`record-${column}`}>
      {field && <span className="sr-only">{fieldTitle(field, language)}: </span>}
      {cells[column]?.() ??
        (field?.own && <OwnCell field={field} record_id={record.id} />) ??
        (field && <FieldText field={field} value={record[field.name as keyof CrmRecord]} currency={record.currency} />)}
    </span>
  )
}

function UpdatedAt({ record: { updated_date } }: { record: CrmRecord }) {
  const { moment } = useRecordDates()
  // The attribute carries the stored date as it is, while the visible text is the formatted one.
  return <time dateTime={updated_date}>{moment(updated_date)}</time>
}

/** Takes the place of a title while somebody changes it. What they type stays until they decide. */
function TitleForm({ title, onEnd }: { title: string; onEnd: (title?: string) => void }) {
  const t = useText()
  // The title is read only when the form mounts. A newer title arriving meanwhile does not
  // overwrite what is being typed.
  const [text, setText] = useState(title)
  // Escape gives up the change, except while an input method is composing a character, where the
  // key belongs to that input method. The text is selected on focus, so typing replaces the old
  // title at once.
  return (
    <form
      className="record-title-form"
      onSubmit={(event: SubmitEvent) => {
        event.preventDefault()
        // Spaces alone satisfy `required`, so the trimmed text is checked here as well as on the
        // button.
        if (text.trim()) onEnd(text.trim())
      }}
    >
      <input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
        autoFocus
        required
        maxLength={200}
        dir="auto"
        aria-label={t('Edit title')}
        className="row-table-field"
        value={text}
        onFocus={event => event.target.select()}
        onChange={event => setText(event.target.value)}
        onKeyDown={({ key, nativeEvent }) => key === 'Escape' && !nativeEvent.isComposing && onEnd()}
      />
      <Button size="sm" disabled={!text.trim()}>
        {t('Save')}
      </Button>
      <Button size="sm" type="button" variant="ghost" onClick={() => onEnd()}>
        {t('Cancel')}
      </Button>
    </form>
  )
}
