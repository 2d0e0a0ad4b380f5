import { useState } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import type { Template, Templates } from '#client/tasks/workflows/templates/useTemplates.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { foldText, rateMatch } from '#client/ui/command/searchText.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

const byName = (_id: string, query: string, names: string[] = []) =>
  rateMatch(foldText(names.join(' ')), foldText(query))

interface TemplateBarProps<Item> {
  templates: Templates<Item>
  /** What the list of templates is called. */
  label: string
  colorsOf: (template: Template<Item>) => (string | null)[]
  /** Stands behind the name of a template. */
  noteOf?: (template: Template<Item>) => string
  onChoose: (template: Template<Item>) => void
}

/** Which template somebody is editing, all others to begin with, and what can be done with it. */
export function TemplateBar<Item>({ templates, label, colorsOf, noteOf, onChoose }: TemplateBarProps<Item>) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const { all, isLoading, selected, isEdited, canSave } = templates
  function choose(template: Template<Item> | null) {
    templates.choose(template)
    if (template) onChoose(template)
    setIsOpen(false)
  }
  const own = selected && templates.canChange(selected) ? selected : undefined
  return (
    <div className="mt-md mb-xs flex items-center gap-xs">
      <div className="grow">
        <SearchSelect
          label={label}
          shown={
            <>
              <span className="text-muted">{t('Template')}</span>
              <bdi className="truncate">{selected?.name ?? (isLoading ? t('Loading templates…') : t('Custom'))}</bdi>
              {isEdited && <span className="text-muted">({t('modified')})</span>}
            </>
          }
          words={{ search: t('Search templates...'), none: t('No templates found') }}
          className="w-[var(--radix-popover-trigger-width)] p-0"
          filter={byName}
          isOpen={isOpen}
          onOpenChange={setIsOpen}
        >
          <CommandGroup>
            <CommandItem value="custom" keywords={[t('Custom')]} onSelect={() => choose(null)}>
              {t('Custom')}
              {!selected && <CheckGlyph className="rd-menu-mark ms-auto" />}
            </CommandItem>
            {all.map(template => (
              <CommandItem
                key={template.id}
                value={template.id}
                keywords={[template.name]}
                onSelect={() => choose(template)}
              >
                <bdi className="truncate">{template.name}</bdi>
                {noteOf && <span className="flex-none text-muted">· {noteOf(template)}</span>}
                <span className="flex gap-xs" aria-hidden>
                  {colorsOf(template).map((color, at) => (
                    <i key={at} className="size-[7px] rounded-full" style={{ background: color ?? undefined }} />
                  ))}
                </span>
                {template.isOwn && <RiridaBadge className="ms-auto">{t('Personal')}</RiridaBadge>}
                {template.id === selected?.id && (
                  <CheckGlyph className={template.isOwn ? 'rd-menu-mark' : 'rd-menu-mark ms-auto'} />
                )}
              </CommandItem>
            ))}
          </CommandGroup>
        </SearchSelect>
      </div>
      {canSave && (
        <DropdownMenu>
          <DropdownMenuTrigger>
            <RiridaIconButton label={t('Template options')}>
              <RiridaMore size={16} />
            </RiridaIconButton>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuItem onSelect={() => void templates.saveAsNew()}>
              <RiridaPlus size={14} />
              {t('New reusable template')}
            </DropdownMenuItem>
            {own && (
              <>
                <DropdownMenuItem disabled={!isEdited} onSelect={() => void templates.update(own)}>
                  {t('Update template')}
                </DropdownMenuItem>
                <DropdownMenuItem onSelect={() => void templates.rename(own)}>{t('Rename template')}</DropdownMenuItem>
                <DropdownMenuItem onSelect={() => void templates.remove(own)}>{t('Delete template')}</DropdownMenuItem>
              </>
            )}
          </DropdownMenuContent>
        </DropdownMenu>
      )}
    </div>
  )
}
