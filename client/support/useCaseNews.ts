import { useEffect } from 'react'
import { announceCases } from '#client/support/data.ts'

/** Whoever has not said for a while that they are there hears nothing more. */
const RENEWAL_MS = 30_000

/** Hears of changes of the person's own cases, or of all for staff, as long as a screen shows some. */
export function useCaseNews(isStaff: boolean) {
  useEffect(() => {
    let isOpen = true
    let close = () => {}
    // What people read does not wait for this. Where it fails to load, they see changes when they come back.
    const open = async () => {
      const { takeLiveChannel } = await import('#client/core/live/takeLiveChannel.ts')
      if (!isOpen) return
      const { socket, giveBack } = takeLiveChannel('/support')
      const watch = () => socket.emit(isStaff ? 'staff:watch' : 'desk:watch', {})
      let wasCut = false
      socket.on('connect', () => {
        watch()
        if (wasCut) announceCases()
      })
      socket.on('disconnect', () => (wasCut = true))
      socket.on('case:changed', ({ id }: { id: string }) => announceCases(id))
      socket.connect()
      const renewal = setInterval(watch, RENEWAL_MS)
      close = () => {
        clearInterval(renewal)
        giveBack()
      }
    }
    open().catch(() => {})
    return () => {
      isOpen = false
      close()
    }
  }, [isStaff])
}
