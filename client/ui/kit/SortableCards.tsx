import './SortableCards.css'
import type { ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ZoomAwareDraggable, ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'

interface SortableCardsProps {
  id: string
  label: string
  /** Nothing can be put here. */
  isFixed?: boolean
  children: ReactNode
}

/** Where SortableCards lie, within a DragDropContext. */
export function SortableCards({ id, label, isFixed, children }: SortableCardsProps) {
  return (
    <ZoomAwareDroppable droppableId={id} isDropDisabled={!!isFixed}>
      {({ innerRef, droppableProps, placeholder }, { isDraggingOver }) => (
        <div
          ref={innerRef}
          {...droppableProps}
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- these are no fields of a form
          role="group"
          aria-label={label}
          className={classNames('sortable-cards', isDraggingOver && 'is-target')}
        >
          {children}
          {placeholder}
        </div>
      )}
    </ZoomAwareDroppable>
  )
}

interface SortableCardProps {
  id: string
  index: number
  label: string
  /** How it is called as a thing that can be moved. Without it, it stays where it is. */
  role?: string
  /** Somebody is typing in it. */
  isEdited?: boolean
  children: ReactNode
}

export function SortableCard({ id, index, label, role, isEdited, children }: SortableCardProps) {
  return (
    <ZoomAwareDraggable draggableId={id} index={index} isDragDisabled={!role || !!isEdited}>
      {({ innerRef, draggableProps, dragHandleProps }, { isDragging }) => (
        <div
          ref={innerRef}
          {...draggableProps}
          {...dragHandleProps}
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
          role="group"
          aria-roledescription={role}
          aria-label={label}
          className={classNames('sortable-card', isDragging && 'is-dragged', !role && 'is-fixed')}
        >
          {children}
        </div>
      )}
    </ZoomAwareDraggable>
  )
}
