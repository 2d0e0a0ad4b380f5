import { useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { skeletonVariants, type SkeletonVariant } from '#client/ui/loaders/SkeletonLayout.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'

export default function Loaders() {
  const [variant, setVariant] = useState<SkeletonVariant>() // what waits moves all the time, and would slow the other sheets down
  return (
    <>
      <div className="flex flex-wrap items-center gap-lg">
        <Select value={variant} onValueChange={value => setVariant(value as SkeletonVariant)}>
          <SelectTrigger aria-label={say('Page', 'صفحه', 'Sayfa')} className="w-auto">
            <SelectValue placeholder={say('Page', 'صفحه', 'Sayfa')} />
          </SelectTrigger>
          <SelectContent>
            {skeletonVariants.map(name => (
              <SelectItem key={name} value={name}>
                {name}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <Button variant="outline" aria-busy>
          {say('Saving', 'در حال ذخیره', 'Kaydediliyor')}
          <Spinner aria-hidden />
        </Button>
        {variant && <PageLoader mode="inline" />}
      </div>
      {variant && (
        <>
          <ContentSkeleton key={variant} page variant={variant} />
          <div className="grid gap-lg md:grid-cols-2">
            <PageLoader compact label={say('Loading comments…', 'در حال بارگذاری نظرها…', 'Yorumlar yükleniyor…')} />
            <PageLoader
              compact
              kind="shortlink"
              label={say('Opening the link', 'باز کردن پیوند', 'Bağlantı açılıyor')}
            />
          </div>
        </>
      )}
    </>
  )
}
