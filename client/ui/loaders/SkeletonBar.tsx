/*
 * One placeholder bar: the shared bar class, plus whatever class the caller adds.
 */
import './SkeletonLayout.css'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

export const SkeletonBar = ({ className }: { className?: string }) => (
  <Skeleton className={classNames('content-skeleton-bar', className)} />
)
