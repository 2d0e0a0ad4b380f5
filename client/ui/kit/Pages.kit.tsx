import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPageGrid } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { AppPanel } from '#client/ui/kit/AppPanel.tsx'
import { AppStat, MetricCard } from '#client/ui/kit/AppStat.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { AlertGlyph, SearchGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaPanel } from '#client/ui/kit/RiridaPanel.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'

export default function Pages() {
  const tasks = say('Open tasks', 'تسک‌های باز', 'Açık görevler')
  return (
    <>
      <AppPageHeader
        icon={SearchGlyph}
        eyebrow={say('Blue Quay', 'اسکلهٔ آبی', 'Mavi Rıhtım')}
        title={say('Winter release', 'نسخهٔ زمستان', 'Kış sürümü')}
        description={say(
          'All that has to be done before the first frost.',
          'هر چه باید پیش از نخستین یخبندان انجام شود.',
          'İlk dondan önce yapılacak her şey.',
        )}
        actions={<Button variant="secondary">{say('Share', 'اشتراک', 'Paylaş')}</Button>}
      />
      <AppPageGrid columns="three">
        <MetricCard
          label={tasks}
          value={say('18', '۱۸', '18')}
          helper={say('4 due today', '۴ تا برای امروز', '4’ü bugün')}
        />
        <MetricCard
          icon={AlertGlyph}
          tone="danger"
          label={say('Late', 'عقب‌افتاده', 'Gecikmiş')}
          value={say('3', '۳', '3')}
        />
        <AppPanel interactive>
          <AppStat icon={SearchGlyph} tone="info" label={tasks} value={say('18', '۱۸', '18')} />
        </AppPanel>
      </AppPageGrid>
      <SectionHeader
        title={say('Nothing yet', 'هنوز چیزی نیست', 'Henüz bir şey yok')}
        description={say('What a list says at first.', 'حرف نخستِ یک لیست.', 'Bir listenin ilk sözü.')}
        action={<Button size="sm">{say('Add', 'افزودن', 'Ekle')}</Button>}
      />
      <div className="grid gap-lg md:grid-cols-2">
        <RiridaPanel>
          <EmptyState emptyKey="inbox" />
        </RiridaPanel>
        <RiridaPanel>
          <AppEmptyState
            icon={AlertGlyph}
            title={say('Messages could not be loaded.', 'پیام‌ها بارگذاری نشد.', 'Mesajlar yüklenemedi.')}
            description={say(
              'What you wrote is kept on this device.',
              'نوشته‌های شما روی این دستگاه مانده است.',
              'Yazdıklarınız bu cihazda duruyor.',
            )}
            action={<Button variant="outline">{say('Try again', 'تلاش دوباره', 'Tekrar dene')}</Button>}
          />
        </RiridaPanel>
      </div>
    </>
  )
}
