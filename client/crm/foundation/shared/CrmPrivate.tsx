import { Activity, type MouseEvent, type ReactNode, useEffect, useRef } from 'react'
import { CrmConventions } from '#client/crm/foundation/shared/CrmConventions.tsx'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'

/** What takes effect later than this would surprise whoever has clicked. */
const LONGEST_HOLD_MS = 3_000

/** What a click there is meant for: the name of a box ticks it too, and a button has a picture beside its word. */
function controlOf(target: Element) {
  const control = target.closest('a, button, input, select, summary, textarea, label')
  return (control instanceof HTMLLabelElement ? control.control : control) ?? target
}

/** One after the other: each finds what the one before has changed. */
async function click(held: readonly globalThis.MouseEvent[]) {
  for (const { target, ctrlKey, metaKey, shiftKey, altKey } of held) {
    const keys = { ctrlKey, metaKey, shiftKey, altKey }
    target!.dispatchEvent(new window.MouseEvent('click', { bubbles: true, cancelable: true, ...keys }))
    await Promise.resolve() // React has drawn it by then
  }
}

/**
 * Holds what shows customers or records. It is out of sight for as long as nobody knows whether the person may see it, such as
 * without a connection, and keeps all that they have typed. `closed` stands there instead.
 */
export function CrmPrivate({ closed, children }: { closed?: ReactNode; children: ReactNode }) {
  const { state, access, isChecking } = useCrmGate()
  const isOpen = state === 'READY'

  // Whoever comes back to the window with a click has it take effect a moment later, once they may still do that. Who sees nothing
  // happen, and clicks the same again, means it once.
  const held = useRef(new Map<Element, { event: globalThis.MouseEvent; at: number }>())
  function hold(event: MouseEvent) {
    if (!isChecking || !event.nativeEvent.isTrusted) return
    event.preventDefault()
    event.stopPropagation()
    held.current.set(controlOf(event.target as Element), { event: event.nativeEvent, at: performance.now() })
  }
  useEffect(() => {
    if (isChecking) return
    const recent = [...held.current.values()].filter(({ at }) => performance.now() - at < LONGEST_HOLD_MS)
    held.current.clear()
    if (isOpen) void click(recent.map(({ event }) => event))
  }, [isChecking, isOpen])

  return (
    <CrmConventions value={access?.conventions}>
      {!isOpen && closed}
      <ClosedFieldsContext value={access?.closedFields}>
        {access && (
          <Activity mode={isOpen ? 'visible' : 'hidden'}>
            <div className="contents" onClickCapture={hold}>
              {children}
            </div>
          </Activity>
        )}
      </ClosedFieldsContext>
    </CrmConventions>
  )
}
