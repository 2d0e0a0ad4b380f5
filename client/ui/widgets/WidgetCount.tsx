import { createContext, useContext } from 'react'
import { createPortal } from 'react-dom'
import { Count } from '#client/ui/kit/Count.tsx'

/** Beside the title of the widget, once that is there. */
export const WidgetCountPlace = createContext<Element | null>(null)

/** Says beside the widget's title how many there are in all. */
export function WidgetCount({ value }: { value: number }) {
  const place = useContext(WidgetCountPlace)
  return place && createPortal(<Count value={value} />, place)
}
