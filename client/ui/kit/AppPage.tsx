/*
 * Gives a page its outer element and its grid of cards, each with a modifier class for its layout.
 */
import './AppPage.css'
import type { ComponentProps, ElementType } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { MotionElements } from '#client/ui/motion/MotionElements.tsx'
import { staggerContainerVariants } from '#client/ui/motion/presets.ts'

interface AppPageProps extends ComponentProps<'main'> {
  size?: 'wide' | 'narrow'
  /**
   * For a page that already stands inside a `main`, since a document should show only one.
   */
  as?: ElementType
}

export function AppPage({ size = 'wide', as: Element = 'main', className, ...props }: AppPageProps) {
  // `className` is taken out before the spread, so a caller's class joins those of the page
  // instead of replacing them.
  return <Element className={classNames('rd-app-page', `rd-app-page--${size}`, className)} {...props} />
}

interface AppPageGridProps extends ComponentProps<typeof MotionElements.section> {
  columns?: 'auto-fit' | 'three'
}

/** Its cards rise in together. */
export function AppPageGrid({ columns = 'auto-fit', className, ...props }: AppPageGridProps) {
  return (
    <MotionElements.section
      variants={staggerContainerVariants}
      initial="hidden"
      animate="show"
      className={classNames('rd-app-page-grid', `rd-app-page-grid--${columns}`, className)}
      {...props}
    />
  )
}
