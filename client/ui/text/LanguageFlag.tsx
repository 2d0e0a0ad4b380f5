/*
 * Draws the flag of a language from a fixed table of shapes, all on a square of 24 units that the
 * view box scales to `size`. The drawing is hidden from screen readers, so the name of the
 * language has to be given beside it.
 */
import '#client/ui/text/LanguagePicker.css'
import type { ReactNode } from 'react'
import type { Language } from '#common/core/text/language.ts'

/**
 * The type asks for a drawing for each `Language`. Later shapes cover earlier ones, so their order
 * matters: in `en`, a red stroke 4.5 wide on a white one of 8 leaves 1.75 of white on either side.
 */
const drawings: Record<Language, ReactNode> = {
  en: (
    <>
      <path fill="#234a8c" d="M0 0h24v24H0z" />
      <path stroke="#fff" strokeWidth="4.5" d="m0 0 24 24M24 0 0 24" />
      <path stroke="#c8323c" strokeWidth="1.8" d="m0 0 24 24M24 0 0 24" />
      <path stroke="#fff" strokeWidth="8" d="M12 0v24M0 12h24" />
      <path stroke="#c8323c" strokeWidth="4.5" d="M12 0v24M0 12h24" />
    </>
  ),
  fa: (
    <>
      <path fill="#fff" d="M0 0h24v24H0z" />
      <path fill="#239f56" d="M0 0h24v8H0z" />
      <path fill="#d8343c" d="M0 16h24v8H0z" />
      <circle cx="12" cy="12" r="2" fill="#d8343c" />
    </>
  ),
  tr: (
    <>
      <path fill="#dc2b36" d="M0 0h24v24H0z" />
      <path fill="#fff" d="M13.6 7.2a5.6 5.6 0 1 0 0 9.6 4.6 4.6 0 1 1 0-9.6z" />
      <path fill="#fff" d="m14.4 12 4.2 1.4-2.6-3.6v4.4l2.6-3.6z" />
    </>
  ),
}

export const LanguageFlag = ({ language, size = 25 }: { language: Language; size?: number }) => (
  <svg viewBox="0 0 24 24" width={size} height={size} aria-hidden className="ririda-language-flag">
    {drawings[language]}
  </svg>
)
