import { useRef, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/templates/shared/setup/copy.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { TemplateItem, TemplateKind } from '#common/templates/catalogue.ts'

const TemplateCenter = lazyPage(async () => {
  const module = await import('#client/templates/TemplateCenter.tsx')
  return { default: module.TemplateCenter }
}, 'TemplateCenter')
const TemplatePreview = lazyPage(() => import('#client/templates/shared/TemplatePreview.tsx'), 'TemplatePreview')

interface TemplateFieldProps {
  /** What is being made. */
  kind: TemplateKind
  value: TemplateItem | undefined
  onChange: (template: TemplateItem | undefined) => void
  /** False where something else already shows what comes of it. */
  showsPreview?: boolean
  /** Those of the space into which a list comes. */
  statuses?: readonly StatusRecord[]
}

/** Lets people fill something new from a template, within the form that asks for the rest. */
export function TemplateField({ kind, value, onChange, showsPreview = true, statuses }: TemplateFieldProps) {
  const t = useText()
  const opener = useRef<HTMLButtonElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  function choose(template: TemplateItem | undefined) {
    onChange(template)
    setIsOpen(false)
    opener.current?.focus() // what was pressed is gone
  }
  return (
    <div className="grid gap-sm">
      <div className="flex flex-wrap items-center gap-sm">
        <Button
          ref={opener}
          type="button"
          variant="secondary"
          size="sm"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        >
          <RiridaTemplates size={16} />
          {t('Use Templates')}
        </Button>
        {value && !isOpen && (
          <>
            <bdi>{value.name}</bdi>
            <Button type="button" variant="ghost" size="sm" className="ms-auto" onClick={() => choose(undefined)}>
              {t('Remove template')}
            </Button>
          </>
        )}
      </div>
      <LateContent name={isOpen ? 'templates' : 'preview'} waiting={<output>{t('Loading…')}</output>}>
        {isOpen ? (
          <TemplateCenter
            kind={kind}
            value={value?.id}
            showDetails={false}
            onSelect={choose}
            onClear={() => choose(undefined)}
          />
        ) : (
          value && showsPreview && <TemplatePreview item={value} statuses={statuses} />
        )}
      </LateContent>
    </div>
  )
}
