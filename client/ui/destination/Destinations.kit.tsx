import { useState } from 'react'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import type { DestinationChoice, Hierarchy } from '#client/ui/destination/destinations.ts'
import type { FolderSource } from '#client/ui/destination/FolderPicker.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const sampleHierarchy = (): Hierarchy => {
  const number = (at: number) => formatNumber(at + 1, getUiLanguage())
  return {
    spaces: [
      { id: 'app', name: say('Ticket app', 'اپ بلیت', 'Bilet uygulaması'), icon: 'Rocket', color: '#3B82F6' },
      { id: 'harbour', name: say('Harbour works', 'کارهای بندر', 'Liman işleri'), icon: 'Compass', color: '#14B8A6' },
      { id: 'print', name: say('Brand and print', 'برند و چاپ', 'Marka ve baskı'), icon: 'Palette', color: '#EC4899' },
    ],
    folders: [
      { id: 'gates', space_id: 'app', name: say('Gates', 'گیت‌ها', 'Turnikeler') },
      { id: 'old', space_id: 'app', name: say('Last year', 'سال گذشته', 'Geçen yıl'), color: '#A855F7' },
    ],
    lists: [
      { id: 'inbox', space_id: 'app', name: 'Inbox' },
      { id: 'winter', space_id: 'app', name: say('Winter release', 'نسخهٔ زمستان', 'Kış sürümü') },
      {
        id: 'scanner',
        space_id: 'app',
        folder_id: 'gates',
        name: say('Scanner faults', 'خطاهای اسکنر', 'Tarayıcı hataları'),
      },
      ...Array.from({ length: 1000 }, (_, at) => ({
        id: `quay-${at}`,
        space_id: 'harbour',
        sidebar_order: at,
        name: `${say('Quay', 'اسکله', 'Rıhtım')} ${number(at)}`,
      })),
    ],
  }
}

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** A drive with folders in folders. The one called "Broken" can not be read. */
const sampleDrive = (): FolderSource => ({
  label: say('Shared drive', 'درایو مشترک', 'Ortak sürücü'),
  async load(folderId = '', cursor) {
    await wait(300)
    if (folderId.endsWith('3')) throw new Error('The server cannot be reached. Check your connection and try again.')
    const from = Number(cursor ?? 0)
    const items = [1, 2, 3, 4].map(at => ({
      id: `${folderId}-${from + at}`,
      name: `${say('Folder', 'پوشه', 'Klasör')} ${from + at}`,
      kind: 'FOLDER',
    }))
    return { items, next: from < 8 ? String(from + 4) : null, current: { id: folderId, name: folderId } }
  },
})

export default function Destinations() {
  const [mode, setMode] = useState<'list' | 'container' | 'folder' | 'failing' | 'task'>()
  const [choice, setChoice] = useState<DestinationChoice>()
  const [hierarchy] = useState(sampleHierarchy)
  const [drive] = useState(sampleDrive)
  const close = () => setMode(undefined)
  return (
    <div className="flex flex-wrap items-center gap-md">
      <Button variant="outline" onClick={() => setMode('list')}>
        {say('Move to a list', 'انتقال به لیست', 'Listeye taşı')}
      </Button>
      <Button variant="outline" onClick={() => setMode('container')}>
        {say('Move to a space', 'انتقال به فضا', 'Alana taşı')}
      </Button>
      <Button variant="outline" onClick={() => setMode('failing')}>
        {say('Move and fail', 'انتقال ناموفق', 'Taşı ve başarısız ol')}
      </Button>
      <Button variant="outline" onClick={() => setMode('folder')}>
        {say('Save to a drive', 'ذخیره در درایو', 'Sürücüye kaydet')}
      </Button>
      <Button variant="outline" onClick={() => setMode('task')}>
        {say('Find a task of yours', 'یافتن یکی از تسک‌های شما', 'Bir görevinizi bulun')}
      </Button>
      {choice &&
        [choice.space, choice.folder, choice.list, choice.task]
          .map(place => place?.name)
          .filter(Boolean)
          .join(' / ')}

      <DestinationPicker
        open={mode === 'list' || mode === 'failing'}
        onOpenChange={close}
        scopedHierarchy={hierarchy}
        title={say('Move task', 'انتقال تسک', 'Görevi taşı')}
        confirmLabel={say('Move', 'انتقال', 'Taşı')}
        onConfirm={async chosen => {
          await wait(500)
          if (mode === 'failing') throw new Error('This could not be found.')
          setChoice(chosen)
        }}
      />
      <DestinationPicker
        open={mode === 'container'}
        onOpenChange={close}
        mode="container"
        allowFolderDestination
        scopedHierarchy={hierarchy}
        interactionDestinations={[{ id: 'blue', name: 'Blue Quay', icon: 'Handshake', color: '#F97316' }]}
        locationLabel={say('Selected space', 'فضای انتخاب‌شده', 'Seçilen alan')}
        onConfirm={setChoice}
      />
      <DestinationPicker open={mode === 'task'} onOpenChange={close} mode="task" onConfirm={setChoice} />
      <DestinationPicker
        open={mode === 'folder'}
        onOpenChange={close}
        folderSource={drive}
        onConfirm={() => wait(500)}
      />
    </div>
  )
}
