import './RiridaCard.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { MotionElements } from '#client/ui/motion/MotionElements.tsx'
import { cardRiseVariants, pressFeedback } from '#client/ui/motion/presets.ts'

interface RiridaCardProps extends ComponentProps<typeof MotionElements.div> {
  /** False for a card that nobody can press. */
  interactive?: boolean
}

/** Rises with its neighbours when it stands in an AppPageGrid. */
export function RiridaCard({ interactive = true, className, ...props }: RiridaCardProps) {
  return (
    <MotionElements.div
      variants={cardRiseVariants}
      className={classNames('rd-flow-card rd-os-card', interactive && 'rd-interactive', className)}
      {...(interactive && pressFeedback)}
      {...props}
    />
  )
}
