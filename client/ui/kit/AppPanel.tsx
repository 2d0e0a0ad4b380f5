/*
 * Draws a panel that is a plain element by itself, and gets a motion wrapper around it when it is
 * interactive.
 */
import './RiridaCard.css'
import type { ComponentProps, ElementType } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { MotionElements } from '#client/ui/motion/MotionElements.tsx'
import { cardRiseVariants, motionTransition } from '#client/ui/motion/presets.ts'

type AppPanelProps = ComponentProps<'section'> & {
  as?: ElementType
  /** Lifts a little under the pointer. */
  interactive?: boolean
  /**
   * Lets through the props of whatever element `as` names, which the type of a section does not
   * know.
   */
  [property: string]: unknown
}

const lift = { y: -2, transition: motionTransition(0.18) }

export function AppPanel({ as: Element = 'section', interactive, className, ...props }: AppPanelProps) {
  const look = classNames('rd-app-panel', interactive && 'rd-app-panel--interactive rd-interactive', className)
  const panel = <Element className={look} {...props} />
  if (!interactive) return panel
  // No `initial` or `animate` is set here, so the rise follows a motion parent such as
  // AppPageGrid.
  return (
    <MotionElements.div variants={cardRiseVariants} whileHover={lift}>
      {panel}
    </MotionElements.div>
  )
}
