import { useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { Calendar } from '#client/ui/kit/Calendar.tsx'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '#client/ui/kit/Dialog.tsx'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { AlertGlyph, CloseGlyph, SearchGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SideSheet, SideSheetContent, SideSheetTrigger } from '#client/ui/kit/SideSheet.tsx'
import { Tooltip } from '#client/ui/kit/Tooltip.tsx'

export default function Layers() {
  return (
    <div className="flex flex-wrap items-center gap-md">
      <TaskMenu />
      <DayPicker />
      <DeleteDialog />
      <RenameDialog />
      <SideSheet>
        <SideSheetTrigger>
          <Button variant="outline">{say('Side sheet', 'پنل کناری', 'Yan panel')}</Button>
        </SideSheetTrigger>
        <SideSheetContent>
          <DialogHeader>
            <DialogTitle>{say('Activity', 'فعالیت', 'Etkinlik')}</DialogTitle>
          </DialogHeader>
        </SideSheetContent>
      </SideSheet>
      <Tooltip text={say('Opens in a new window', 'در پنجرهٔ تازه باز می‌شود', 'Yeni pencerede açılır')}>
        <Button variant="link">{say('With a tooltip', 'با راهنما', 'İpucu ile')}</Button>
      </Tooltip>
    </div>
  )
}

function TaskMenu() {
  const [place, setPlace] = useState('popup')
  const [isWatched, setIsWatched] = useState(true)
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Button variant="outline">{say('Menu', 'منو', 'Menü')}</Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuLabel>
          {say('Created 9 December', 'ساخته‌شده در ۱۸ آذر', '9 Aralık’ta oluşturuldu')}
        </DropdownMenuLabel>
        <DropdownMenuItem>
          <SearchGlyph />
          {say('Share', 'اشتراک‌گذاری', 'Paylaş')}
        </DropdownMenuItem>
        <DropdownMenuItem disabled>
          <SearchGlyph />
          {say('Repeat task', 'تکرار تسک', 'Görevi tekrarla')}
        </DropdownMenuItem>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <SearchGlyph />
            {say('Move to', 'انتقال به', 'Taşı')}
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            <DropdownMenuItem>{say('Winter release', 'نسخهٔ زمستان', 'Kış sürümü')}</DropdownMenuItem>
            <DropdownMenuItem>{say('Support queue', 'صف پشتیبانی', 'Destek kuyruğu')}</DropdownMenuItem>
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuCheckboxItem checked={isWatched} onCheckedChange={setIsWatched}>
          {say('Watch', 'دنبال کردن', 'Takip et')}
        </DropdownMenuCheckboxItem>
        <DropdownMenuSeparator />
        <DropdownMenuRadioGroup value={place} onValueChange={setPlace}>
          <DropdownMenuRadioItem value="panel">{say('Side panel', 'پنل کناری', 'Yan panel')}</DropdownMenuRadioItem>
          <DropdownMenuRadioItem value="popup">{say('Popup', 'پنجره', 'Pencere')}</DropdownMenuRadioItem>
        </DropdownMenuRadioGroup>
        <DropdownMenuSeparator />
        <DropdownMenuItem tone="danger">
          <CloseGlyph />
          {say('Delete', 'حذف', 'Sil')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function DayPicker() {
  const [isOpen, setIsOpen] = useState(false)
  const [day, setDay] = useState('2025-12-15')
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <Button variant="outline">{day}</Button>
      </PopoverTrigger>
      <PopoverContent aria-label={say('Due date', 'موعد', 'Bitiş tarihi')}>
        <Calendar
          value={day}
          onSelect={choice => {
            setDay(choice)
            setIsOpen(false)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}

function DeleteDialog() {
  return (
    <Dialog>
      <DialogTrigger>
        <Button variant="outline">{say('Delete list', 'حذف لیست', 'Listeyi sil')}</Button>
      </DialogTrigger>
      <DialogContent>
        <DialogHeader icon={<AlertGlyph />} tone="danger">
          <DialogTitle>{say('Delete list', 'حذف لیست', 'Listeyi sil')}</DialogTitle>
          <DialogDescription>
            {say(
              'Delete this list and its 11 tasks?',
              'این لیست و ۱۱ تسک آن حذف شود؟',
              'Bu liste ve 11 görevi silinsin mi?',
            )}
          </DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <DialogClose>
            <Button variant="outline">{say('Cancel', 'لغو', 'İptal')}</Button>
          </DialogClose>
          <DialogClose>
            <Button variant="destructive">{say('Delete', 'حذف', 'Sil')}</Button>
          </DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

function RenameDialog() {
  const [isOpen, setIsOpen] = useState(false)
  const [name, setName] = useState(() => say('Winter release', 'نسخهٔ زمستان', 'Kış sürümü'))
  return (
    <Dialog open={isOpen} onOpenChange={setIsOpen}>
      <DialogTrigger>
        <Button>{name}</Button>
      </DialogTrigger>
      <DialogContent>
        <form
          onSubmit={event => {
            event.preventDefault()
            setName(new FormData(event.currentTarget).get('name') as string)
            setIsOpen(false)
          }}
        >
          <DialogHeader>
            <DialogTitle>{say('New list name', 'نام جدید لیست', 'Yeni liste adı')}</DialogTitle>
          </DialogHeader>
          <FormField label={say('Name', 'نام', 'Ad')} className="mt-lg">
            <Input name="name" required defaultValue={name} />
          </FormField>
          <FormField label={say('Space', 'فضا', 'Alan')} className="mt-lg">
            <Select defaultValue="app">
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                <SelectItem value="app">{say('Ticket app', 'اپ بلیت', 'Bilet uygulaması')}</SelectItem>
                <SelectItem value="harbour">{say('Harbour works', 'کارهای بندر', 'Liman işleri')}</SelectItem>
              </SelectContent>
            </Select>
          </FormField>
          <DialogFooter>
            <DialogClose>
              <Button type="button" variant="outline">
                {say('Cancel', 'لغو', 'İptal')}
              </Button>
            </DialogClose>
            <Button>{say('Save', 'ذخیره', 'Kaydet')}</Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
