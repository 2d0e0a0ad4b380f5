/*
 * Lets somebody narrow the product list to a category, or to products by the state of their
 * category value, and hands the finished filter to the parent. What is being chosen lives here as
 * local state; what is in force comes in as `applied`, so the two can differ until the button is
 * pressed. The form builds a filter from a field with either a value or a state. The counts below
 * offer a shortcut that applies a category at once. Both ways end in `apply`, which tells the
 * parent and folds the panel.
 */
import '#client/crm/products/products.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { CATEGORY_STATES, type CategoryFilter, type CategoryState } from '#client/crm/products/categoryFilter.ts'
import { useText } from '#client/crm/products/copy.ts'
import { ProductCategoryCounts } from '#client/crm/products/ProductCategoryCounts.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { ProductFilters } from '#common/crm/products/functions.ts'
import { categoryPath } from '#common/crm/properties/categoryPath.ts'

/**
 * Stands beside the category states in the same choice, but never reaches the parent: a filter for
 * one category carries a `value` and no `state`.
 */
const SPECIFIC = 'SPECIFIC'

interface ProductCategoryFilterProps {
  /** What else the list is limited to: the counts go by that too. */
  catalogueFilters: ProductFilters
  /**
   * Drawn from this alone, not from the form, so the notice shows what the list really goes by
   * while somebody is choosing something else.
   */
  applied?: CategoryFilter
  /**
   * Called with undefined to lift the filter.
   */
  onApply: (filter: CategoryFilter | undefined) => void
}

/** Limits products to a category, or to those that lack one, and says how many there are of each. */
export function ProductCategoryFilter({ catalogueFilters, applied, onApply }: ProductCategoryFilterProps) {
  const t = useText()
  const { titleOf } = useFieldWords()
  // Undefined as long as there is no access to read, which counts as not being allowed.
  const mayConfigure = useCrmGate().access?.capabilities.configure
  // A property has to be marked as a category and also be meant for filtering; one without the
  // other is not offered here.
  const categories = useOwnFields('PRODUCT').filter(
    ({ own, uses }) => own!.schema.catalogRole === 'CATEGORY' && uses.includes('filter'),
  )
  // Kept in state, not left to the browser, because `apply` has to close the panel and because the
  // counts are asked for just while it is open.
  const [isOpen, setIsOpen] = useState(false)
  // The name of the chosen definition, not the field itself: the field is looked up anew at each
  // drawing and so follows changes to its options.
  const [name, setName] = useState('')
  const [state, setState] = useState<CategoryState | typeof SPECIFIC>(SPECIFIC)
  const [value, setValue] = useState('')
  const [hasSubcategories, setHasSubcategories] = useState(false)
  // A sole definition needs no choice, so the name may stay empty. With two or more and no
  // matching name there is no field, and the form and the counts stay away until one is chosen. A
  // chosen definition that disappears falls back the same way.
  const field = categories.find(each => each.name === name) ?? (categories.length === 1 ? categories[0] : undefined)
  // Keyed by the value of each state, as these are used both for the choice and for the notice
  // about the applied filter.
  const names = {
    SPECIFIC: t('A specific current category'),
    CURRENT: t('Any current category'),
    MISSING: t('No value recorded'),
    NULL: t('Explicitly cleared'),
    STALE: t('Needs category review'),
  }
  // A click in the counts comes through here as well, with subcategories included and without
  // changing what the form has selected.
  function apply(filter: CategoryFilter) {
    onApply(filter)
    setIsOpen(false)
  }
  // A state is enough by itself, while a specific category must be among the field's options. The
  // empty value at the start therefore keeps the button disabled, and a former option can be
  // applied just as long as `field.options` still lists it.
  const isReady = !!field && (state !== SPECIFIC || !!field.options?.includes(value))
  // An applied filter keeps the panel in place even with no category left, since this is where it
  // can be cleared. Somebody who may configure gets the link to the definitions instead of
  // nothing. Has to stay below the hooks, which must run in the same order at every drawing.
  if (!categories.length && !applied && !mayConfigure) return null
  return (
    <details className="py-sm" open={isOpen} onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary>
        {t('Filter by category')}
        {applied && ` · ${t('active')}`}
      </summary>
      <div className="product-categories">
        {applied && (
          <Notice
            action={
              <Button size="sm" variant="secondary" onClick={() => onApply(undefined)}>
                {t('Clear category filter')}
              </Button>
            }
          >
            {t(
              'Current filter: {0} / {1}',
              titleOf(applied.field),
              applied.state ? names[applied.state] : categoryPath(applied.field.own!.schema, applied.value ?? ''),
            )}{' '}
            {applied.hasSubcategories && t('and subcategories')}
          </Notice>
        )}
        {!categories.length && (
          <p className="text-muted">
            {t('No permitted category definitions match this search.')}{' '}
            {mayConfigure && (
              <Link className="text-primary" to={createPageUrl('CRM', { section: 'custom-properties', of: 'PRODUCT' })}>
                {t('Manage native product definitions')}
              </Link>
            )}
          </p>
        )}
        {categories.length > 1 && (
          <ChoiceField
            label={t('Original category definition')}
            placeholder={t('Choose a permitted definition')}
            value={field?.name ?? ''}
            onChange={next => {
              // The value belongs to the options of the previous definition, so it must go along
              // with it. The tick for subcategories means the same for each definition and stays.
              setName(next)
              setValue('')
              setState(SPECIFIC)
            }}
            options={categories.map(each => [each.name, titleOf(each)])}
          />
        )}
        {field && (
          <div className="grid gap-md">
            <ChoiceField
              label={t('Category value state')}
              value={state}
              onChange={next => {
                // Without this, coming back to a specific category would bring up the earlier
                // value, ready to be applied.
                setState(next)
                setValue('')
              }}
              options={([SPECIFIC, ...CATEGORY_STATES] as const).map(each => [each, names[each]])}
            />
            {state === SPECIFIC && (
              <>
                <FieldInput
                  field={{ ...field, title: [t('Category'), t('Category'), t('Category')] }}
                  values={{ [field.name]: value }}
                  onChange={changes => setValue(changes[field.name] ?? '')}
                />
                <Checkbox checked={hasSubcategories} onCheckedChange={setHasSubcategories}>
                  {t('Include subcategories')}
                </Checkbox>
              </>
            )}
            <div>
              <Button
                size="sm"
                disabled={!isReady}
                onClick={() => apply(state === SPECIFIC ? { field, value, hasSubcategories } : { field, state })}
              >
                {t('Apply category filter')}
              </Button>
            </div>
            <p className="rd-hint">
              {t(
                'Choose a current category or an explicit value state. Earlier versions and invalid current options need review in product details and stay unchanged. Conditional categories are outside this filter.',
              )}
            </p>
          </div>
        )}
        {field && isOpen && (
          <ProductCategoryCounts
            field={field}
            filters={catalogueFilters}
            onChoose={value => apply({ field, value, hasSubcategories: true })}
          />
        )}
      </div>
    </details>
  )
}
