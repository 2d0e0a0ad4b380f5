/*
 * Lays out the buttons of the kit side by side, so that their looks can be compared. A table
 * crosses each variant with each state, by spreading the props of the state onto a Button. Below
 * it stand icon buttons, the other sizes, the link variant, and a Button that lends its look to an
 * anchor. The only state kept is whether the pin is pressed.
 */
import { useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph, SearchGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'

/**
 * `as const` keeps the literal types that Button asks for. The link variant is not in the table
 * but appears once below it.
 */
const variants = ['default', 'secondary', 'outline', 'ghost', 'destructive'] as const

export default function Buttons() {
  const [isPinned, setIsPinned] = useState(true)
  // Each entry is a heading and the props that bring the state about. A pointer can not rest on a
  // whole column at once, so classes imitate hover, press and focus, while busy and off use the
  // real props. The headings are React keys as well, so they must differ from each other in every
  // language.
  const states = [
    [say('Rest', 'عادی', 'Olağan'), {}],
    [say('Pointer', 'اشاره', 'İmleç'), { className: 'is-hover' }],
    [say('Pressed', 'فشرده', 'Basılı'), { className: 'is-pressed' }],
    [say('Keyboard', 'صفحه‌کلید', 'Klavye'), { className: 'is-focused' }],
    [say('Busy', 'مشغول', 'Meşgul'), { busy: true }],
    [say('Off', 'خاموش', 'Kapalı'), { disabled: true }],
  ] as const
  // The state is spread after the variant and would win over it. With `asChild` the anchor itself
  // gets the look, since a link may not stand inside a button.
  return (
    <>
      <table className="block overflow-x-auto p-xs">
        <thead>
          <tr>
            {states.map(([name]) => (
              <th key={name} className="pe-lg text-start type-caption text-muted">
                {name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {variants.map(variant => (
            <tr key={variant}>
              {states.map(([name, state]) => (
                <td key={name} className="py-xs pe-lg">
                  <Button variant={variant} {...state}>
                    {variant === 'destructive' ? say('Delete', 'حذف', 'Sil') : say('Save', 'ذخیره', 'Kaydet')}
                  </Button>
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      <div className="flex flex-wrap items-center gap-md">
        <RiridaIconButton label={say('Search', 'جستجو', 'Ara')}>
          <SearchGlyph />
        </RiridaIconButton>
        <RiridaIconButton
          label={say('Pin', 'سنجاق', 'Sabitle')}
          aria-pressed={isPinned}
          onClick={() => setIsPinned(!isPinned)}
        >
          <SearchGlyph />
        </RiridaIconButton>
        <RiridaIconButton label={say('Close', 'بستن', 'Kapat')} disabled>
          <CloseGlyph />
        </RiridaIconButton>
        <Button size="icon" variant="outline" aria-label={say('Search', 'جستجو', 'Ara')}>
          <SearchGlyph />
        </Button>
        <Button size="sm">{say('Add', 'افزودن', 'Ekle')}</Button>
        <Button size="sm" variant="secondary">
          {say('Cancel', 'لغو', 'İptal')}
        </Button>
        <Button size="lg">{say('Continue', 'ادامه', 'Devam')}</Button>
        <Button variant="link">{say('Log time', 'ثبت زمان', 'Süre gir')}</Button>
        <Button variant="outline" asChild>
          <a href="#buttons">{say('A link', 'یک پیوند', 'Bir bağlantı')}</a>
        </Button>
      </div>
    </>
  )
}
