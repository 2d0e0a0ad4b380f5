import { useEffect, useState } from 'react'
import { useText } from '#client/people/copy.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

interface UndoCountdownButtonProps {
  seconds: number
  onUndo: () => void
}

/** Takes something back that has not happened yet, and says how long that is possible. */
export function UndoCountdownButton({ seconds, onUndo }: UndoCountdownButtonProps) {
  const t = useText()
  const [left, setLeft] = useState(seconds)
  useEffect(() => {
    const timer = setInterval(() => setLeft(now => Math.max(0, now - 1)), 1000)
    return () => clearInterval(timer)
  }, [])
  return <ToastAction onClick={onUndo}>{t('Undo ({0})', left)}</ToastAction>
}
