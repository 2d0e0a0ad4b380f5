import { z } from 'zod'
import {
  customSectionTypes,
  isPageAddress,
  sectionLanguages,
  sectionTones,
  type SiteContent,
  siteLimits,
  workflowTones,
} from '#common/website/siteContent.ts'
import { id } from '#server/core/inputs.ts'

const address = z.string().trim().max(2000)
const words = z.object({ en: z.string(), fa: z.string(), tr: z.string().optional() })
const enabled = z.boolean()
const slug = z.string().refine(isPageAddress)
const card = { title: words, body: words }
const percent = z.number().min(0).max(100)

const section = z.discriminatedUnion('type', [
  z.object({ id, type: z.literal('builtin'), section: z.string().max(50), enabled }),
  z.object({
    id,
    type: z.enum(customSectionTypes),
    enabled,
    language: z.enum(sectionLanguages).optional(),
    ...card,
    eyebrow: words,
    tone: z.enum(sectionTones),
    image: address,
    alt: words,
    buttonLabel: words,
    buttonHref: address,
    items: z.array(z.object(card)).max(siteLimits.cards),
  }),
])

const story = z.object({
  id,
  enabled,
  label: words,
  ...card,
  outcome: words,
  tone: z.enum(workflowTones),
  steps: z
    .array(z.object({ app: z.string().max(60), ...card }))
    .min(1)
    .max(siteLimits.steps),
})

const app = z.object({
  slug,
  enabled,
  title: words,
  hero: words,
  short: words,
  screenshot: address,
  connections: z.array(z.object({ app: z.string().max(60), body: words })).max(siteLimits.connections),
  scenes: z
    .array(z.object({ id, ...card, screenshot: address, focus: z.tuple([percent, percent, percent, percent]) }))
    .max(siteLimits.scenes),
  gettingStarted: z.array(words).max(siteLimits.gettingStarted),
  views: z.array(z.object({ id, title: words, headline: words, description: words, screenshot: address })).max(30),
  bullets: z.array(words).max(50),
})

const pages = z.record(slug, z.object({ enabled, ...card }))

export const siteSchema: z.ZodType<SiteContent> = z.object({
  pages,
  pageLayouts: z.record(slug, z.array(section).max(siteLimits.sections)).optional(),
  hiddenSections: z.record(z.string().max(50), z.boolean()),
  stories: z.array(story).max(100),
  apps: z.array(app).max(100),
  companies: z.array(z.object({ id, enabled, name: words, url: address, logo: address })).max(200),
  founders: z
    .array(z.object({ id, enabled, name: words, role: words, image: address, fallbackImage: address.optional() }))
    .max(100),
})
