import { useText } from '#client/crm/commercial/paper/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import {
  BINDINGS,
  defaultQuoteTemplateLayout,
  MOST_BLOCKS,
  MOST_PAGE_BREAKS,
  PAPERS,
  type QuoteTemplateBlock,
  type QuoteTemplateLayout,
} from '#common/crm/commercial/paper/records.ts'

interface LayoutEditorProps {
  layout: QuoteTemplateLayout | null
  /** Gets the whole new layout. */
  onChange: (layout: QuoteTemplateLayout | null) => void
}

/** How the page is laid out, and what stands on it below the terms. */
export function QuoteTemplateLayoutEditor({ layout, onChange }: LayoutEditorProps) {
  const t = useText()
  const toggle = (
    <Checkbox checked={!!layout} onCheckedChange={isOn => onChange(isOn ? defaultQuoteTemplateLayout : null)}>
      {t('Customize public layout')}
    </Checkbox>
  )
  if (!layout) return toggle
  const set = (change: Partial<QuoteTemplateLayout>) => onChange({ ...layout, ...change })
  const papers = PAPERS.map(paper => [paper, paper] as const)
  return (
    <>
      {toggle}
      <div className="template-layout">
        <ChoiceField
          label={t('Document preset')}
          value={layout.variant}
          onChange={variant => set({ variant })}
          options={[
            ['D01', t('Goods quotation')],
            ['D02', t('Service quotation')],
          ]}
        />
        <ChoiceField label={t('Paper size')} value={layout.paper} onChange={paper => set({ paper })} options={papers} />
        <ChoiceField
          label={t('Orientation')}
          value={layout.orientation}
          onChange={orientation => set({ orientation })}
          options={[
            ['portrait', t('Portrait')],
            ['landscape', t('Landscape')],
          ]}
        />
        <ChoiceField
          label={t('Font')}
          value={layout.font}
          onChange={font => set({ font })}
          options={[
            ['AUTO', t('Automatic for language')],
            ['PERSIAN', 'Vazirmatn'],
            ['LATIN', 'Inter'],
          ]}
        />
        <ChoiceField
          label={t('Item layout')}
          value={layout.items}
          onChange={items => set({ items })}
          options={[
            ['TABLE', t('Table with repeated headers')],
            ['CARDS', t('Detailed cards')],
          ]}
        />
        <Size
          label={t('Margin (mm)')}
          value={layout.marginMm}
          range={[8, 30]}
          onChange={marginMm => set({ marginMm })}
        />
        <Size
          label={t('Font size')}
          value={layout.fontSize}
          range={[10, 16]}
          onChange={fontSize => set({ fontSize })}
        />
      </div>
      <Checkbox checked={layout.pageNumbers} onCheckedChange={pageNumbers => set({ pageNumbers })}>
        {t('Page numbers')}
      </Checkbox>
      <p className="rd-hint">
        {t(
          'Identity, status, items and financial totals always remain visible. Bindings use public saved facts. A signature space is not a recorded signature.',
        )}
      </p>
      <Blocks blocks={layout.blocks} onChange={blocks => set({ blocks })} />
    </>
  )
}

interface SizeProps {
  label: string
  value: number
  range: readonly [least: number, most: number]
  onChange: (value: number) => void
}

/** Such a small range is chosen, and nobody types what does not fit. */
const Size = ({ label, value, range: [least, most], onChange }: SizeProps) => (
  <ChoiceField
    label={label}
    value={String(value)}
    onChange={next => onChange(Number(next))}
    options={Array.from({ length: most - least + 1 }, (_, at) => String(least + at)).map(size => [size, size] as const)}
  />
)

interface BlocksProps {
  blocks: readonly QuoteTemplateBlock[]
  onChange: (blocks: QuoteTemplateBlock[]) => void
}

function Blocks({ blocks, onChange }: BlocksProps) {
  const t = useText()
  const add = (block: QuoteTemplateBlock) => onChange([...blocks, block])
  const words = { text: '', textFa: '', binding: 'NONE' } as const
  const isFull = blocks.length >= MOST_BLOCKS
  const hasBreaks = blocks.filter(({ type }) => type === 'PAGE_BREAK').length >= MOST_PAGE_BREAKS
  const names = { TEXT: t('Text'), SIGNATURE: t('Signature space'), PAGE_BREAK: t('Page break') }
  const bindings = {
    NONE: t('Text only'),
    TITLE: t('Title'),
    ISSUER: t('Issuer'),
    CUSTOMER: t('Customer'),
    REFERENCE: t('Number or version'),
    TOTAL: t('Total'),
  }
  const swap = (at: number) => onChange(blocks.with(at, blocks[at + 1]!).with(at + 1, blocks[at]!))
  return (
    <>
      {blocks.map((block, at) => {
        const put = (change: Partial<QuoteTemplateBlock>) =>
          onChange(blocks.with(at, { ...block, ...change } as QuoteTemplateBlock))
        return (
          <section key={at} className="template-block" aria-label={`${names[block.type]} ${at + 1}`}>
            <header>
              <b>{names[block.type]}</b>
              <Button type="button" variant="ghost" size="sm" disabled={!at} onClick={() => swap(at - 1)}>
                {t('Move up')}
              </Button>
              <Button
                type="button"
                variant="ghost"
                size="sm"
                disabled={at === blocks.length - 1}
                onClick={() => swap(at)}
              >
                {t('Move down')}
              </Button>
              <Button
                type="button"
                variant="ghost"
                size="sm"
                onClick={() => onChange(blocks.filter((_, other) => other !== at))}
              >
                {t('Remove block')}
              </Button>
            </header>
            {block.type !== 'PAGE_BREAK' &&
              (['text', 'textFa'] as const).map(name => (
                <FormField key={name} label={name === 'text' ? t('English block text') : t('Persian block text')}>
                  <Textarea
                    dir="auto"
                    rows={2}
                    maxLength={1200}
                    value={block[name]}
                    onChange={event => put({ [name]: event.target.value })}
                  />
                </FormField>
              ))}
            {block.type === 'TEXT' && (
              <ChoiceField
                label={t('Public saved binding')}
                value={block.binding}
                onChange={binding => put({ binding })}
                options={BINDINGS.map(binding => [binding, bindings[binding]] as const)}
              />
            )}
          </section>
        )
      })}
      <div className="flex flex-wrap gap-sm">
        <Button
          type="button"
          variant="outline"
          size="sm"
          disabled={isFull}
          onClick={() => add({ type: 'TEXT', ...words })}
        >
          {t('Add text / binding')}
        </Button>
        <Button
          type="button"
          variant="outline"
          size="sm"
          disabled={isFull}
          onClick={() => add({ type: 'SIGNATURE', ...words })}
        >
          {t('Add signature space')}
        </Button>
        <Button
          type="button"
          variant="outline"
          size="sm"
          disabled={isFull || hasBreaks}
          onClick={() => add({ type: 'PAGE_BREAK' })}
        >
          {t('Add page break')}
        </Button>
      </div>
    </>
  )
}
