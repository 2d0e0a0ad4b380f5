import { Notice } from '#client/ui/kit/Notice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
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
      <Notice>
        {say(
          'You are offline. Changes are kept and sent later.',
          'اتصال قطع است. تغییرها می‌مانند و بعد فرستاده می‌شوند.',
          'Çevrimdışısınız. Değişiklikler saklanır ve sonra gönderilir.',
        )}
      </Notice>
      <Notice tone="danger" onRetry={() => {}}>
        {say('Messages could not be loaded.', 'پیام‌ها بارگذاری نشد.', 'Mesajlar yüklenemedi.')}
      </Notice>
    </div>
  )
}
