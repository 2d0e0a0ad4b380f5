import type { ComponentProps, ReactElement } from 'react'
import type { LazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTasksHeld } from '#client/tasks/rows/useTasksHeld.ts'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

interface RowCellProps<Props extends LayerProps> extends ComponentProps<'button'> {
  /** What opens when it is pressed. Without the right to change the value there is nothing to press. */
  layer: LazyPage<Props>
  options: Omit<Props, keyof LayerProps> | null
  /** The person is done with it. */
  onDone?: () => void
}

/** A value of a row that is changed where it stands. There are thousands: each is a mere button until somebody reaches for it. */
export function RowCell<Props extends LayerProps>({
  layer: Layer,
  options,
  onDone,
  children,
  ...props
}: RowCellProps<Props>) {
  const late = useLateLayer(Layer.preload)
  if (!options) return <span className={props.className}>{children}</span>
  const button: ReactElement = (
    <button type="button" {...props} {...(!late.isLoaded && late.reach)}>
      {children}
    </button>
  )
  if (!late.isLoaded) return button
  function change(isOpen: boolean) {
    late.layer.onOpenChange(isOpen)
    if (!isOpen) onDone?.()
  }
  const { open } = late.layer
  return (
    <>
      {open && <TasksHeld />}
      <Layer {...({ ...options, open, onOpenChange: change, children: button } as Props)} />
    </>
  )
}

function TasksHeld() {
  useTasksHeld()
  return null
}
