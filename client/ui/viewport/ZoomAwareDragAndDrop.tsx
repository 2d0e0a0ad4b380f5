import {
  Draggable,
  type DraggableProps,
  type DraggableProvided,
  Droppable,
  type DroppableProps,
} from '@hello-pangea/dnd'
import { pageZoomFactor, zoomCorrectedStyle } from '#client/ui/viewport/pageZoom.ts'

// Dragging measures on the screen, and styles are in the page's own units: see pageZoom.ts.

/** A draggable whose item stays under the pointer on a page that a style sheet enlarges. */
export function ZoomAwareDraggable({ children, ...props }: DraggableProps) {
  return (
    <Draggable {...props}>
      {(provided, ...rest) => {
        const style = zoomCorrectedStyle(provided.draggableProps.style)
        const corrected: DraggableProvided = { ...provided, draggableProps: { ...provided.draggableProps, style } }
        return children(corrected, ...rest)
      }}
    </Draggable>
  )
}

/** A drop area that keeps a gap of the right size there. */
export function ZoomAwareDroppable({ children, ...props }: DroppableProps) {
  return (
    <Droppable {...props}>
      {(provided, snapshot) => {
        const zoom = pageZoomFactor()
        if (zoom === 1 || !provided.placeholder) return children(provided, snapshot)
        const placeholder = (
          <div
            data-rd-drag-placeholder
            aria-hidden
            style={{ zoom: 1 / zoom, display: 'flow-root', width: 'fit-content', flexShrink: 0 }}
          >
            {provided.placeholder}
          </div>
        )
        return children({ ...provided, placeholder }, snapshot)
      }}
    </Droppable>
  )
}
