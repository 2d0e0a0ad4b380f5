import { downloadBlob } from '#client/core/files/downloads.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { SOURCE_FORMATS, type SourceFormat } from '#common/crm/imports/sourceFormats.ts'

/** Workbooks to fill in, for those who have their customers nowhere yet or want to write down their past. */
export function TemplateMenu() {
  const t = useText()
  const { language } = useLanguage()
  async function save({ header = [], title }: SourceFormat) {
    const { packWorkbook } = await import('#client/core/files/packWorkbook.ts')
    const name = pickLanguageText(language, ...title)
    // Whatever people type stays a text: no number loses its zeros.
    const columns = header.map(title => ({ title, isText: true }))
    await downloadBlob(packWorkbook([{ title: name, columns, rows: [] }], 'Table', false), `${name}.xlsx`)
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost">{t('Download a template')}</Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        {SOURCE_FORMATS.filter(({ header, isSnapshot }) => header && !isSnapshot).map(format => (
          <DropdownMenuItem
            key={format.id}
            onSelect={() => void attempt(() => save(format), { failed: t('The template was not saved.') })}
          >
            {pickLanguageText(language, ...format.title)}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
