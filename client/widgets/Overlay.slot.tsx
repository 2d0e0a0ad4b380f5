import { Suspense, useEffect, useState } from 'react'
import { listSystemWidgetKinds } from '#client/core/native/systemWidgets.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'

const SystemWidgetSync = lazyPage(() => import('#client/widgets/SystemWidgetSync.tsx'), 'SystemWidgetSync')

const LOOK_MS = 60_000

/** Keeps the widgets outside of the application up to date, as long as the person has placed some on this device. */
export default function SystemWidgets() {
  const [placed, setPlaced] = useState({ kinds: '', at: 0 })
  useEffect(() => {
    const watching = new AbortController()
    const { signal } = watching
    async function look() {
      if (document.hidden) return
      const kinds = await listSystemWidgetKinds().catch(() => null) // they do not answer right now: nothing changes
      if (kinds && !signal.aborted) setPlaced({ kinds: kinds.toSorted().join(), at: kinds.length && Date.now() })
    }
    void look()
    const timer = setInterval(look, LOOK_MS)
    window.addEventListener('focus', () => void look(), { signal })
    return () => {
      clearInterval(timer)
      watching.abort()
    }
  }, [])
  return (
    !!placed.kinds && (
      <Suspense>
        <SystemWidgetSync {...placed} />
      </Suspense>
    )
  )
}
