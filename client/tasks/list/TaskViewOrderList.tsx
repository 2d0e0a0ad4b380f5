import './TaskViewOrderList.css'
import { DragDropContext, type DraggableChildrenFn } from '@hello-pangea/dnd'
import { type ReactNode, useId } from 'react'
import { useText } from '#client/tasks/copy.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ZoomAwareDraggable, ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'

interface Item {
  id: string
  label: string
}

interface TaskViewOrderListProps<Each extends Item> {
  items: readonly Each[]
  /** Takes the ids in their new order. */
  onReorder: (ids: string[]) => void
  renderItem: (item: Each) => ReactNode
  /** What stays where it is. */
  isDisabled?: (item: Each) => boolean
  /** Whether something is being dragged: Escape is then about that. */
  onDragStateChange?: (isDragging: boolean) => void
}

/** People put these in their order, by dragging or by keyboard. */
export function TaskViewOrderList<Each extends Item>({
  items,
  onReorder,
  renderItem,
  isDisabled = () => false,
  onDragStateChange,
}: TaskViewOrderListProps<Each>) {
  const t = useText()
  const listId = useId()

  const drawItem =
    (item: Each): DraggableChildrenFn =>
    ({ innerRef, draggableProps, dragHandleProps }, { isDragging }) => (
      <div ref={innerRef} {...draggableProps} className={classNames('order-item', isDragging && 'is-dragged')}>
        {renderItem(item)}
        {isDisabled(item) ? (
          <span className="order-handle" />
        ) : (
          <button
            type="button"
            className="order-handle"
            data-tooltip={t('Drag to reorder')}
            {...dragHandleProps}
            aria-label={`${t('Drag to reorder')}: ${item.label}`}
          >
            <RiridaGrip size={14} />
          </button>
        )}
      </div>
    )

  return (
    <DragDropContext
      dragHandleUsageInstructions={t(
        'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.',
      )}
      onDragStart={() => onDragStateChange?.(true)}
      onDragEnd={({ source, destination }) => {
        if (destination && destination.index !== source.index) {
          const ids = items.map(({ id }) => id)
          const [moved] = ids.splice(source.index, 1)
          onReorder(ids.toSpliced(destination.index, 0, moved!))
        }
        onDragStateChange?.(false)
      }}
    >
      <ZoomAwareDroppable
        droppableId={listId}
        // At the top of the page, since a menu would move and cut it.
        renderClone={(...dragged) => drawItem(items[dragged[2].source.index]!)(...dragged)}
      >
        {({ innerRef, droppableProps, placeholder }) => (
          <div ref={innerRef} {...droppableProps} className="order-list">
            {items.map((item, at) => (
              <ZoomAwareDraggable
                key={item.id}
                draggableId={`${listId}:${item.id}`}
                index={at}
                isDragDisabled={isDisabled(item)}
                disableInteractiveElementBlocking
              >
                {drawItem(item)}
              </ZoomAwareDraggable>
            ))}
            {placeholder}
          </div>
        )}
      </ZoomAwareDroppable>
    </DragDropContext>
  )
}
