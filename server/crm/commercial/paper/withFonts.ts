import { embedFonts } from '#server/core/outside/embedFonts.ts'

/** A page that looks the same wherever somebody opens it. */
export async function withFonts(page: string) {
  const fonts = await embedFonts(page)
  return page.replace('<style>', () => `<style>${fonts}`)
}
