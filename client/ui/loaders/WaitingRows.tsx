import { classNames } from '#client/ui/kit/classNames.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

interface WaitingRowsProps {
  /** Gives them their height. */
  className: string
  count?: number
}

/** Rows that are on their way. */
export const WaitingRows = ({ className, count = 3 }: WaitingRowsProps) =>
  ['w-2/3', 'w-1/2', 'w-2/3', 'w-1/3', 'w-1/2'].slice(0, count).map((width, at) => (
    <div key={at} className={classNames('flex items-center', className)}>
      <Skeleton className={width} />
    </div>
  ))
