import { useLanguage } from '#client/core/text/useLanguage.ts'

/** The number of a badge for those who do not see it, behind the name of what it stands on: "Messenger (3)". */
export function HeardCount({ value }: { value: number }) {
  const { language } = useLanguage()
  return value > 0 && <span className="sr-only">{`(${value.toLocaleString(language)})`}</span>
}
