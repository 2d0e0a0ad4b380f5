import type { MotionDefinition, MotionTransition, MotionVariants } from '#client/ui/motion/runMotion.ts'

/** In seconds. What lasts longer than 240 ms is cut there. */
export const motionTimings = { fast: 0.14, standard: 0.2, drawer: 0.28, ease: [0.22, 1, 0.36, 1] } as const

export const motionTransition = (duration: number = motionTimings.standard, delay = 0): MotionTransition => ({
  duration,
  delay,
  ease: motionTimings.ease,
})

export const fadeUpVariants = {
  hidden: { opacity: 0, y: 8 },
  show: { opacity: 1, y: 0, transition: motionTransition(0.2) },
  exit: { opacity: 0, y: 5, transition: motionTransition(0.12) },
} satisfies MotionVariants

/** The children arrive together, not one after the other. */
export const staggerContainerVariants = {
  hidden: {},
  show: { transition: { staggerChildren: 0, delayChildren: 0 } },
} satisfies MotionVariants

export const cardRiseVariants = {
  hidden: { opacity: 0, y: 8, scale: 0.995 },
  show: { opacity: 1, y: 0, scale: 1, transition: motionTransition(0.18) },
} satisfies MotionVariants

export const pressFeedback = {
  whileTap: { scale: 0.98, transition: { duration: 0.08 } },
  whileHover: { y: -1, transition: { duration: 0.1 } },
} satisfies Record<string, MotionDefinition>
