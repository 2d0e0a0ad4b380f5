import { Avatar, AvatarFallback, AvatarImage } from '#client/ui/kit/Avatar.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Count } from '#client/ui/kit/Count.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'

export default function Marks() {
  return (
    <>
      <div className="flex flex-wrap items-center gap-md">
        <Badge variant="secondary">{say('Team channel', 'کانال تیم', 'Ekip kanalı')}</Badge>
        <Badge>{say('New', 'تازه', 'Yeni')}</Badge>
        <Badge variant="outline">{say('Draft', 'پیش‌نویس', 'Taslak')}</Badge>
        <Badge variant="destructive">{say('Blocked', 'مسدود', 'Engelli')}</Badge>
        <Badge variant="outline">{say('1,250+', '۱٬۲۵۰+', '1.250+')}</Badge>
        <Count value={4} />
        <Count value={6} tone="unread" />
        <Count value={3} tone="danger" />
        <Count value={240} tone="danger" />
      </div>
      <div className="flex flex-wrap items-center gap-md">
        <RiridaBadge tone="neutral">{say('To do', 'برای انجام', 'Yapılacak')}</RiridaBadge>
        <RiridaBadge tone="info">{say('In progress', 'در حال انجام', 'Devam ediyor')}</RiridaBadge>
        <RiridaBadge tone="automation">{say('Review', 'بازبینی', 'İnceleme')}</RiridaBadge>
        <RiridaBadge tone="success">{say('Done', 'انجام‌شده', 'Tamamlandı')}</RiridaBadge>
        <RiridaBadge tone="warning">{say('Due soon', 'موعد نزدیک', 'Süresi yakın')}</RiridaBadge>
        <RiridaBadge tone="danger">{say('Overdue', 'عقب‌افتاده', 'Gecikmiş')}</RiridaBadge>
        <RiridaBadge tone="primary">{say('Running', 'در حال اجرا', 'Çalışıyor')}</RiridaBadge>
        <RiridaBadge tone="remote">{say('Host ready', 'میزبان آماده', 'Sunucu hazır')}</RiridaBadge>
        <RiridaBadge tone="vault">{say('Locked', 'قفل', 'Kilitli')}</RiridaBadge>
        <RiridaBadge tone="live">{say('Live', 'زنده', 'Canlı')}</RiridaBadge>
      </div>
      <div className="flex flex-wrap items-center gap-md">
        <Avatar size={40} color="#EC4899" aria-label={say('Sara Moradi', 'سارا مرادی', 'Sara Moradi')}>
          <AvatarFallback>{say('SM', 'س', 'SM')}</AvatarFallback>
        </Avatar>
        <Avatar size={28} color="#F97316" aria-label="Jonas Weber">
          <AvatarFallback>{say('JW', 'ی', 'JW')}</AvatarFallback>
          <AvatarImage src="/uploads/gone.png" />
        </Avatar>
        <Avatar color="#3B82F6" aria-label="Arman Keshavarz">
          <AvatarFallback>{say('AK', 'آ', 'AK')}</AvatarFallback>
        </Avatar>
      </div>
    </>
  )
}
