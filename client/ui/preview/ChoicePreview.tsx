import '#client/ui/preview/preview.css'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { MotionElements } from '#client/ui/motion/MotionElements.tsx'
import { fadeUpVariants } from '#client/ui/motion/presets.ts'
import { runMotion } from '#client/ui/motion/runMotion.ts'

interface ChoicePreviewProps {
  /** What is shown: with another one, the old content leaves before the new one arrives. */
  previewKey: string
  title: string
  description?: string
  children: ReactNode
  /** Stands below the content. */
  note?: string
  className?: string
}

/** What comes of the choice that somebody is about to make. It is read out when it changes. */
export function ChoicePreview(props: ChoicePreviewProps) {
  const [shown, setShown] = useState(props)
  const [hasChanged, setHasChanged] = useState(false)
  const content = useRef<HTMLDivElement>(null)
  const isLeaving = shown.previewKey !== props.previewKey
  if (!isLeaving && shown !== props) setShown(props)

  const arrive = useEffectEvent(() => {
    setHasChanged(true)
    setShown(props)
  })
  useEffect(() => {
    if (!isLeaving) return
    const motion = runMotion(content.current!, fadeUpVariants.show, fadeUpVariants.exit, undefined, 'forwards')
    if (!motion) return arrive()
    motion.onfinish = arrive
    return () => motion.cancel()
  }, [isLeaving])

  const { title, description, children, note, className, previewKey } = shown
  return (
    <div className={classNames('rd-choice-preview', className)}>
      <p className="sr-only" aria-live="polite" aria-atomic>
        {[props.title, props.description].filter(Boolean).join('. ')}
      </p>
      <MotionElements.div
        key={previewKey}
        ref={content}
        initial={hasChanged && 'hidden'}
        animate="show"
        variants={fadeUpVariants}
      >
        <h3>{title}</h3>
        {description && <p>{description}</p>}
        {children}
        {note && <small>{note}</small>}
      </MotionElements.div>
    </div>
  )
}
