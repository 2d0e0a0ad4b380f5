/*
 * Offers the languages in a menu, under a button with the flag and name of the current one. It
 * keeps no choice of its own: `language` comes in, and a pick leaves either through `onChange` or
 * by following a link from `hrefFor`. The label and the direction of the menu go by the language
 * passed in, so they change only once the caller passes another.
 */
import './LanguagePicker.css'
import { Button, type ButtonProps } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { textIn } from '#client/ui/text/copy.ts'
import { LanguageFlag } from '#client/ui/text/LanguageFlag.tsx'
import { directionOf, type Language, languageNames, languages, normalizeLanguage } from '#common/core/text/language.ts'

interface LanguagePickerProps extends Omit<ButtonProps, 'onChange'> {
  /**
   * Goes through `normalizeLanguage` first, so it need not be a `Language` yet.
   */
  language?: string
  /**
   * Is not called where `hrefFor` is given: there the link makes the change.
   */
  onChange?: (language: Language) => void
  /** Makes each language a link, for pages that have an address in each. */
  hrefFor?: (language: Language) => string
}

/** Every language calls itself by its own name, so that people find theirs on a page that they can not read. */
export function LanguagePicker({ language, onChange, hrefFor, className, ...props }: LanguagePickerProps) {
  // Names, flags and directions are looked up by this, not by the raw `language`.
  const current = normalizeLanguage(language, 'en')
  const label = textIn(current)('Language')
  // `props` come after the button's own attributes, so a caller's `variant` or `aria-label`
  // replaces the one here, while `className` is joined to it. The button holds the names of all
  // languages, but only the current one is open to screen readers.
  return (
    <DropdownMenu dir={directionOf(current)}>
      <DropdownMenuTrigger>
        <Button
          type="button"
          variant="ghost"
          aria-label={`${label} · ${languageNames[current]}`}
          className={classNames('ririda-language-button', className)}
          {...props}
        >
          <LanguageFlag language={current} />
          <span className="ririda-language-names">
            {languages.map(each => (
              <span
                key={each}
                lang={each}
                dir={directionOf(each)}
                aria-hidden={each !== current}
                className={each === current ? undefined : 'ririda-language-measure'}
              >
                {languageNames[each]}
              </span>
            ))}
          </span>
          <ChevronDownGlyph width={13} height={13} />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align="end"
        sideOffset={8}
        collisionPadding={12}
        aria-label={label}
        className="ririda-language-menu"
      >
        {languages.map(each => {
          // Each name has its own `lang` and `dir`, since the menu runs in the direction of the
          // current language: a Persian name still runs from right to left in an English menu.
          const option = (
            <>
              <LanguageFlag language={each} />
              <span lang={each} dir={directionOf(each)}>
                {languageNames[each]}
              </span>
              {each === current && <CheckGlyph className="rd-menu-mark" />}
            </>
          )
          // With `hrefFor`, `asChild` makes the link itself the item, instead of a link within
          // one. `onSelect` then stops at `hrefFor` without calling it, and `onChange` is left
          // out.
          return (
            <DropdownMenuItem
              key={each}
              asChild={!!hrefFor}
              aria-current={each === current || undefined}
              className="ririda-language-option"
              onSelect={() => hrefFor || onChange?.(each)}
            >
              {hrefFor ? (
                <a href={hrefFor(each)} hrefLang={each}>
                  {option}
                </a>
              ) : (
                option
              )}
            </DropdownMenuItem>
          )
        })}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
