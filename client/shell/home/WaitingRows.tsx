import { classNames } from '#client/ui/kit/classNames.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

/** Rows that are on their way. The class gives them their height. */
export const WaitingRows = ({ className }: { className: string }) =>
  ['w-2/3', 'w-1/2', 'w-2/3'].map((width, at) => (
    <div key={at} className={classNames('flex items-center', className)}>
      <Skeleton className={width} />
    </div>
  ))
