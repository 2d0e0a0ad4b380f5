import { useText } from '#client/documents/scanner/copy.ts'
import type { ScanOptions } from '#client/documents/scanner/scan.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'

interface ScanOptionsButtonProps {
  options: ScanOptions
  onChange: (options: Partial<ScanOptions>) => void
  disabled: boolean
}

/** What the file is called, and how it is made. */
export function ScanOptionsButton({ options, onChange, disabled }: ScanOptionsButtonProps) {
  const t = useText()
  const { name, format, quality, paper, searchable, ocrLanguage } = options
  return (
    <Popover>
      <PopoverTrigger>
        <RiridaIconButton label={t('Options')} disabled={disabled}>
          <RiridaSliders size={18} />
        </RiridaIconButton>
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={t('Options')} className="scan-options">
        <FormField label={t('Name')}>
          <Input value={name} maxLength={200} dir="auto" onChange={event => onChange({ name: event.target.value })} />
        </FormField>
        <ChoiceField
          label={t('Save as')}
          value={format}
          onChange={format => onChange({ format })}
          options={[
            ['pdf', t('PDF')],
            ['jpeg', t('JPEG images')],
          ]}
        />
        <ChoiceField
          label={t('Quality')}
          value={quality}
          onChange={quality => onChange({ quality })}
          options={[
            ['standard', t('Standard')],
            ['high', t('High')],
            ['best', t('Best')],
          ]}
        />
        {format === 'pdf' && (
          <ChoiceField
            label={t('Paper')}
            value={paper}
            onChange={paper => onChange({ paper })}
            options={[
              ['auto', t('As large as the page')],
              ['a4', 'A4'],
              ['letter', 'US Letter'],
            ]}
          />
        )}
        <Switch checked={searchable} onCheckedChange={searchable => onChange({ searchable })}>
          {t('Recognize text')}
        </Switch>
        {searchable && (
          <ChoiceField
            label={t('Language of the text')}
            value={ocrLanguage}
            onChange={ocrLanguage => onChange({ ocrLanguage })}
            options={[
              ['eng', 'English'],
              ['fas', 'فارسی'],
              ['both', t('English and Persian')],
            ]}
          />
        )}
      </PopoverContent>
    </Popover>
  )
}
