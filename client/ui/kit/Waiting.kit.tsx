import { Progress } from '#client/ui/kit/Progress.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

export default function Waiting() {
  return (
    <div className="grid gap-lg md:w-1/2">
      {['w-3/4', 'w-1/2', 'w-2/3'].map(width => (
        <div key={width} className="flex items-center gap-md">
          <Skeleton className="size-lg" />
          <Skeleton className={width} />
        </div>
      ))}
      <Progress value={64} aria-label="gate-log-11-dec.csv" />
    </div>
  )
}
