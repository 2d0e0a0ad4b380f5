import { DragDropContext, type DropResult } from '@hello-pangea/dnd'
import { useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { AnimatedNumber } from '#client/ui/motion/AnimatedNumber.tsx'
import { ZoomAwareDraggable, ZoomAwareDroppable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'

export default function Movement() {
  const [tickets, setTickets] = useState(1250)
  return (
    <>
      <div className="flex items-center gap-md">
        <AnimatedNumber value={tickets} className="type-h2" />
        <Button variant="outline" size="sm" onClick={() => setTickets(count => (count < 9000 ? count * 2 : 1250))}>
          {say('Next month', 'ماه بعد', 'Sonraki ay')}
        </Button>
      </div>
      <SortedList />
    </>
  )
}

function SortedList() {
  const [items, setItems] = useState(() => [
    say('To do', 'انجام‌نشده', 'Yapılacak'),
    say('In progress', 'در حال انجام', 'Sürüyor'),
    say('Done', 'انجام‌شده', 'Bitti'),
  ])
  const move = ({ source, destination }: DropResult) => {
    if (!destination) return
    const rest = items.toSpliced(source.index, 1)
    setItems(rest.toSpliced(destination.index, 0, items[source.index]!))
  }
  return (
    <DragDropContext onDragEnd={move}>
      <ZoomAwareDroppable droppableId="statuses">
        {({ innerRef, droppableProps, placeholder }) => (
          <div ref={innerRef} {...droppableProps} className="w-[240px]">
            {items.map((item, index) => (
              <ZoomAwareDraggable key={item} draggableId={item} index={index}>
                {({ innerRef, draggableProps, dragHandleProps }, { isDragging }) => (
                  <div
                    ref={innerRef}
                    {...draggableProps}
                    {...dragHandleProps}
                    className={`flex h-row items-center rounded-md px-md ${isDragging ? 'bg-layer shadow-float' : ''}`}
                  >
                    {item}
                  </div>
                )}
              </ZoomAwareDraggable>
            ))}
            {placeholder}
          </div>
        )}
      </ZoomAwareDroppable>
    </DragDropContext>
  )
}
