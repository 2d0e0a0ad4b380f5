import { useState } from 'react'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

export default function Feedback() {
  const { confirm, prompt } = useAppDialogs()
  const [name, setName] = useState(() => say('Support queue', 'صف پشتیبانی', 'Destek kuyruğu'))

  const rename = async () => {
    const answer = await prompt({
      title: say('New list name', 'نام جدید لیست', 'Yeni liste adı'),
      defaultValue: name,
    })
    if (!answer) return
    setName(answer)
    toast({
      title: say('List renamed', 'نام لیست تغییر کرد', 'Liste yeniden adlandırıldı'),
      action: <ToastAction onClick={() => setName(name)}>{say('Undo', 'واگرد', 'Geri al')}</ToastAction>,
    })
  }
  const remove = async () => {
    const isSure = await confirm({
      title: say('Delete list', 'حذف لیست', 'Listeyi sil'),
      emphasis: name,
      description: say('Delete this list?', 'این لیست حذف شود؟', 'Bu liste silinsin mi?'),
      confirmLabel: say('Delete', 'حذف', 'Sil'),
      destructive: true,
    })
    if (isSure)
      toast({
        variant: 'destructive',
        title: say('List was not deleted.', 'لیست حذف نشد.', 'Liste silinmedi.'),
        description: say('Please try again.', 'دوباره تلاش کنید.', 'Lütfen tekrar deneyin.'),
      })
  }
  const move = async () => {
    await prompt({
      title: say('Move list', 'انتقال لیست', 'Listeyi taşı'),
      description: say('It keeps its tasks.', 'تسک‌های آن می‌مانند.', 'Görevleri korunur.'),
      inputLabel: say('Space', 'فضا', 'Alan'),
      inputType: 'select',
      options: [
        { id: 1, name: say('Ticket app', 'اپ بلیت', 'Bilet uygulaması') },
        { id: 2, name: say('Harbour works', 'کارهای بندر', 'Liman işleri') },
      ],
      checkbox: { label: say('Tell its followers', 'به دنبال‌کنندگان بگو', 'Takipçilere bildir') },
    })
  }
  return (
    <div className="flex flex-wrap items-center gap-md">
      <DropdownMenu>
        <DropdownMenuTrigger>
          <Button variant="outline">{name}</Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuItem onSelect={rename}>{say('Rename', 'تغییر نام', 'Yeniden adlandır')}</DropdownMenuItem>
          <DropdownMenuItem onSelect={move}>{say('Move', 'انتقال', 'Taşı')}</DropdownMenuItem>
          <DropdownMenuItem tone="danger" onSelect={remove}>
            {say('Delete', 'حذف', 'Sil')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <Button
        variant="outline"
        onClick={() => toast({ title: say('Link copied', 'پیوند کپی شد', 'Bağlantı kopyalandı') })}
      >
        {say('Copy link', 'کپی پیوند', 'Bağlantıyı kopyala')}
      </Button>
    </div>
  )
}
