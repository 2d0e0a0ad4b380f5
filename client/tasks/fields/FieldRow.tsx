import { useText } from '#client/tasks/fields/copy.ts'
import { customFieldScopeCopy } from '#client/tasks/fields/fieldScopes.ts'
import { getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import { FieldTypeIcon } from '#client/ui/fields/FieldTypeIcon.tsx'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { ZoomAwareDraggable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { CustomField } from '#common/fields/customFields.ts'

interface FieldRowProps {
  field: CustomField
  index: number
  /** It comes from another list, and is changed there. */
  isInherited: boolean
  /** Where it was placed, if that is not where it is shown now. */
  placeName?: string
  // Missing for whoever may not do it.
  onEdit?: () => void
  onCopy?: (to: 'list' | 'space') => void
  onDelete?: () => void
  /** What taking it away is called, where that is not for good. */
  deleteLabel?: string
}

/** One custom field among those of a place. */
export function FieldRow(props: FieldRowProps) {
  const { field, index, isInherited, placeName, onEdit, onCopy, onDelete, deleteLabel } = props
  const t = useText()
  const { name, field_type, options = [], location_type, is_required } = field
  const isFixed = isInherited || !onEdit
  const facts = [
    getFieldTypeLabel(field_type),
    options.length > 0 && (options.length === 1 ? t('1 option') : t('{0} options', options.length)),
    is_required && t('Required'),
  ]
  return (
    <ZoomAwareDraggable draggableId={field.id} index={index} isDragDisabled={isFixed}>
      {({ innerRef, draggableProps, dragHandleProps }, { isDragging }) => (
        <li
          ref={innerRef}
          {...draggableProps}
          aria-label={name}
          className={classNames('field-row', isDragging && 'is-dragged')}
        >
          <span
            {...dragHandleProps}
            className="field-row-grip"
            aria-label={t('Move {0}', name)}
            data-fixed={isFixed || undefined}
          >
            <RiridaGrip size={14} />
          </span>
          <FieldTypeIcon type={field_type} />
          <span className="field-row-name">
            <bdi>{name}</bdi>
            <small>{joinFacts(facts)}</small>
          </span>
          <Badge variant="secondary">
            <bdi>
              {isInherited
                ? t('From {0}', placeName ?? t('another list'))
                : (placeName ?? customFieldScopeCopy(t)[location_type].short)}
            </bdi>
          </Badge>
          {!isInherited && (onEdit ?? onDelete) && (
            <DropdownMenu>
              <DropdownMenuTrigger>
                <RiridaIconButton label={t('More options for {0}', name)}>
                  <RiridaMore size={16} />
                </RiridaIconButton>
              </DropdownMenuTrigger>
              <DropdownMenuContent align="end">
                {onEdit && <DropdownMenuItem onSelect={onEdit}>{t('Edit')}</DropdownMenuItem>}
                {onCopy && (
                  <>
                    <DropdownMenuItem onSelect={() => onCopy('list')}>{t('Copy to another list…')}</DropdownMenuItem>
                    <DropdownMenuItem onSelect={() => onCopy('space')}>{t('Copy to another space…')}</DropdownMenuItem>
                  </>
                )}
                {onDelete && <DropdownMenuItem onSelect={onDelete}>{deleteLabel ?? t('Delete')}</DropdownMenuItem>}
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </li>
      )}
    </ZoomAwareDraggable>
  )
}
