import { useText } from '#client/documents/scanner/copy.ts'
import type { Scanner } from '#client/documents/scanner/createScanner.ts'
import { fullFrame } from '#client/documents/scanner/pageQuad.ts'
import type { ScanPage } from '#client/documents/scanner/scan.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaRedo } from '#client/ui/icons/RiridaRedo.ts'
import { RiridaSun } from '#client/ui/icons/RiridaSun.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { Range } from '#client/ui/kit/Range.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'

interface PageToolsProps {
  scanner: Scanner
  page: ScanPage
  view: 'crop' | 'preview'
  disabled: boolean
}

/** What can be done with the page that shows. */
export function PageTools({ scanner, page, view, disabled }: PageToolsProps) {
  const t = useText()
  function turn() {
    scanner.setLook(page.id, { rotation: (page.settings.rotation + 1) % 4 })
    scanner.show({ view: 'preview' }) // the photograph stays as it is
  }
  return (
    <div className="scan-tools">
      <RiridaIconButton label={t('Turn')} disabled={disabled} onClick={turn}>
        <RiridaRedo size={18} />
      </RiridaIconButton>
      <LookButton scanner={scanner} page={page} disabled={disabled} />
      <SegmentedControl
        value={view}
        onValueChange={view => scanner.show({ view })}
        ariaLabel={t('Scanned page')}
        options={[
          { value: 'crop', label: t('Corners') },
          { value: 'preview', label: t('Result') },
        ]}
      />
      <PageMenu scanner={scanner} page={page} disabled={disabled} />
    </div>
  )
}

/** Brightness and contrast go so far up and down. */
const MOST = 50

function LookButton({ scanner, page, disabled }: Omit<PageToolsProps, 'view'>) {
  const t = useText()
  const { id, settings } = page
  const slider = (name: 'brightness' | 'contrast', label: string) => (
    <div className="grid gap-xs">
      <span className="rd-label">{label}</span>
      <Range
        aria-label={label}
        aria-valuetext={String(settings[name])}
        value={settings[name] + MOST}
        max={2 * MOST}
        onChange={value => scanner.setLook(id, { [name]: value - MOST })}
      />
    </div>
  )
  return (
    <Popover onOpenChange={isOpen => isOpen && scanner.show({ view: 'preview' })}>
      <PopoverTrigger>
        <RiridaIconButton label={t('Look')} disabled={disabled}>
          <RiridaSun size={18} />
        </RiridaIconButton>
      </PopoverTrigger>
      <PopoverContent side="top" aria-label={t('Look')} className="scan-options">
        <ChoiceField
          label={t('Look')}
          value={settings.filter}
          onChange={filter => scanner.setLook(id, { filter })}
          options={[
            ['enhanced', t('Enhanced')],
            ['gray', t('Gray')],
            ['bw', t('Black and white')],
            ['color', t('Color')],
          ]}
        />
        {slider('brightness', t('Brightness'))}
        {slider('contrast', t('Contrast'))}
        <Button variant="secondary" onClick={() => scanner.applyLookToAll(page)}>
          {t('Use for all pages')}
        </Button>
      </PopoverContent>
    </Popover>
  )
}

function PageMenu({ scanner, page, disabled }: Omit<PageToolsProps, 'view'>) {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const { pages } = scanner.getSnapshot()
  const { id, selected, cropUndo } = page
  const at = pages.indexOf(page)
  async function remove() {
    if (await confirmRemoval(t('Page {0}', at + 1))) scanner.remove(id)
  }
  function useAll() {
    scanner.beginCrop(id)
    scanner.setCorners(id, fullFrame())
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Page actions')} disabled={disabled}>
          <RiridaMore size={18} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {cropUndo && (
          <DropdownMenuItem onSelect={() => scanner.undoCrop(id)}>{t('Undo the corner change')}</DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={useAll}>{t('Use the whole picture')}</DropdownMenuItem>
        <DropdownMenuItem disabled={!at} onSelect={() => scanner.move(-1)}>
          {t('Move earlier')}
        </DropdownMenuItem>
        <DropdownMenuItem disabled={at === pages.length - 1} onSelect={() => scanner.move(1)}>
          {t('Move later')}
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={() => scanner.toggle(id)}>
          {selected ? t('Leave this page out') : t('Include this page')}
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
          {t('Remove page')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
