import { Activity, type MouseEvent, type ReactNode, useEffect, useRef } from 'react'
import { CrmConventions } from '#client/crm/foundation/shared/CrmConventions.tsx'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'

/**
 * Holds what shows customers or records. It is out of sight for as long as nobody knows whether the person may see it, such as
 * without a connection, and keeps all that they have typed. `closed` stands there instead.
 */
export function CrmPrivate({ closed, children }: { closed?: ReactNode; children: ReactNode }) {
  const { state, access, isChecking } = useCrmGate()
  const isOpen = state === 'READY'

  // Whoever comes back to the window with a click has it take effect a moment later, once they may still do that.
  const held = useRef<EventTarget>(undefined)
  function hold(event: MouseEvent) {
    if (!isChecking || !event.nativeEvent.isTrusted) return
    event.preventDefault()
    event.stopPropagation()
    held.current = event.target
  }
  useEffect(() => {
    if (isChecking && isOpen) return
    if (isOpen) held.current?.dispatchEvent(new window.MouseEvent('click', { bubbles: true, cancelable: true }))
    held.current = undefined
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
