import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { fieldTypeLabel, FORM_FIELD_PALETTE } from '#client/forms/builder/formFieldPalette.ts'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { officeNumberingHint } from '#client/ui/fields/officeNumberingHint.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { FORM_FIELD_TYPES, type FormFieldType } from '#common/forms/schema.ts'

export const NEW_FIELD = 'application/x-ririda-form-field'

/** Where one sort of field ends and another begins. */
const beginsGroup = new Set<FormFieldType>(['TEXT', 'TEXTAREA', 'DATE', 'TIME', 'MONEY', 'FILE'])

/** All kinds of fields. A click adds one at the end, and each can be dragged to its place. */
export function FieldPalette({ add }: { add: (type: FormFieldType) => void }) {
  const { language } = useLanguage()
  const { ready, code } = useRegistrationAvailability(getActiveWorkspaceId(), true, 'FormResponse')
  return FORM_FIELD_TYPES.map(type => {
    const closed = type === 'REGISTRATION_NUMBER' && !ready ? officeNumberingHint({ code }, language) : undefined
    const Icon = closed ? RiridaLock : FORM_FIELD_PALETTE[type].icon
    return (
      <button
        key={type}
        type="button"
        draggable={!closed}
        aria-disabled={!!closed}
        title={closed}
        className={classNames(
          'builder-kind',
          type === 'REGISTRATION_NUMBER' && 'is-wide',
          beginsGroup.has(type) && 'is-apart',
        )}
        onClick={() => (closed ? toast({ title: closed, variant: 'info' }) : add(type))}
        onDragStart={({ dataTransfer }) => {
          dataTransfer.effectAllowed = 'copy'
          dataTransfer.setData(NEW_FIELD, type)
          dataTransfer.setData('text/plain', type)
        }}
      >
        <Icon aria-hidden />
        <span className="truncate">{fieldTypeLabel(type, language)}</span>
      </button>
    )
  })
}
