/*
 * Shows the pickers with sample values and keeps their choices in local state, so that each one
 * can be tried out. The inline picker and the appearance dialog share one look, so a change in
 * either is seen in the other. Nothing is stored beyond this component's state.
 */
import { useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { AppearancePickerDialog } from '#client/ui/pickers/AppearancePickerDialog.tsx'
import { FolderColorPickerDialog } from '#client/ui/pickers/FolderColorPickerDialog.tsx'
import { IconColorPicker } from '#client/ui/pickers/IconColorPicker.tsx'
import { IconSelect } from '#client/ui/pickers/IconSelect.tsx'

export default function Pickers() {
  const [icon, setIcon] = useState('Rocket')
  // Starts empty to show the entry for no icon, which allowNone permits; choosing that entry sets
  // this back to ''.
  const [status, setStatus] = useState('')
  const [look, setLook] = useState({ icon: 'Rocket', color: '#3B82F6' })
  const [folder, setFolder] = useState('#f97316')
  // One value for both dialogs, so they cannot be open at the same time; undefined means that both
  // are closed.
  const [open, setOpen] = useState<'space' | 'folder' | undefined>()
  // Ignores the boolean that onOpenChange passes, which is enough here because only the buttons
  // above open a dialog.
  const close = () => setOpen(undefined)
  return (
    <>
      <div className="flex flex-wrap gap-md">
        <IconSelect value={icon} onChange={setIcon} />
        <IconSelect value={status} onChange={setStatus} allowNone />
        <IconSelect value="" onChange={setIcon} disabled />
      </div>
      <div className="max-w-[320px]">
        <IconColorPicker
          selectedIcon={look.icon}
          selectedColor={look.color}
          onIconChange={chosen => setLook({ ...look, icon: chosen })}
          onColorChange={color => setLook({ ...look, color })}
        />
      </div>
      <div className="flex flex-wrap gap-md">
        <Button variant="outline" onClick={() => setOpen('space')}>
          {say('Look of a space', 'ظاهر یک فضا', 'Bir alanın görünümü')}
        </Button>
        <Button variant="outline" onClick={() => setOpen('folder')}>
          {say('Colour of a folder', 'رنگ یک پوشه', 'Bir klasörün rengi')}
        </Button>
      </div>
      <AppearancePickerDialog
        open={open === 'space'}
        entityName={say('Harbour works', 'کارهای بندر', 'Liman işleri')}
        icon={look.icon}
        color={look.color}
        onOpenChange={close}
        onSave={chosen => {
          // Replaces the whole look, as the dialog hands over colour and icon together. The inline
          // picker reports one of them at a time and therefore has to copy the other from the old
          // look.
          setLook(chosen)
          close()
        }}
      />
      <FolderColorPickerDialog
        open={open === 'folder'}
        folderName={say('Winter', 'زمستان', 'Kış')}
        value={folder}
        onOpenChange={close}
        onSave={color => {
          // The new colour returns to the dialog as its value, so the next draft starts from it.
          setFolder(color)
          close()
        }}
      />
    </>
  )
}
