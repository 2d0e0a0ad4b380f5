/*
 * Keeps the state of one scan and runs all that happens to it. Pictures and PDF pages come in as
 * `ScanPage`s, `exportScan` makes files of the selected ones, and `attachScanFiles` hands those
 * files to the caller. The state is one object that `change` replaces, telling the listeners each
 * time; a change of pages or options drops the exported files, so they have to be exported again
 * before they can be attached. Long work goes through `during`, which lets one job run at a time.
 * The worker and the text recognition are kept between jobs until `dispose` ends them.
 */
import { createListeners } from '#client/core/createListeners.ts'
import { buildScanPdf, type ExportedPage } from '#client/documents/scanner/buildScanPdf.ts'
import type { textIn } from '#client/documents/scanner/copy.ts'
import { createScannerWorkerClient } from '#client/documents/scanner/createScannerWorkerClient.ts'
import { createScanOcr, type OcrLanguage, type ScanOcr } from '#client/documents/scanner/createScanOcr.ts'
import { drawCanvas, loadImageCanvas, readPixels, toJpeg } from '#client/documents/scanner/loadImageCanvas.ts'
import { fullFrame, isValidPageQuad, type PageQuad, type ScanSettings } from '#client/documents/scanner/pageQuad.ts'
import {
  MOST_PAGES,
  plainLook,
  qualities,
  type ScanOptions,
  type ScanOutput,
  type ScanPage,
} from '#client/documents/scanner/scan.ts'
import { scanPdfName, scanPictureName } from '#client/documents/scanner/scanFileNames.ts'

/** A text of this dialog, said in whatever language the person reads by then. */
export type Said = (t: ReturnType<typeof textIn>) => string

interface ScannerState {
  pages: readonly ScanPage[]
  /**
   * Empty while there are no pages. `findCurrent` takes the first page if no page has this id.
   */
  currentId: string
  view: 'crop' | 'preview'
  options: ScanOptions
  /** What is going on. Until it is over, nothing else begins. */
  busy: Said | null
  error: Said | null
  /**
   * They belong to exactly the pages and options beside them: `change` empties the list as soon as
   * either is replaced.
   */
  outputs: readonly ScanOutput[]
  /** What was read on the pages of the last export. */
  text: string
}

interface ScannerUse {
  language: string
  /** Answers whether it has taken the file. */
  onAttach: (file: File) => Promise<boolean>
  onClose: () => void
  /**
   * How many files the caller can still take. It is compared with the outputs not yet attached, so
   * a PDF needs one place and five JPEG pages need five.
   */
  maxAttachments?: number
  maxFileBytes?: number
  worker?: Pick<ReturnType<typeof createScannerWorkerClient>, 'run' | 'destroy'>
  openOcr?: typeof createScanOcr
}

const LARGEST_FILE = 40 * 2 ** 20
/**
 * Each preview and each export decodes this stored JPEG and encodes the result again, so losses
 * here would show up in all of them.
 */
const SOURCE_QUALITY = 0.97
const PREVIEW = { maxEdge: 1000, jpeg: 0.92 }

/** What somebody reads when files or a photograph could not be taken. */
const refusals: Record<string, Said> = {
  // The keys are messages of errors thrown on the way in, here, in `importScanPdf` and in
  // `toJpeg`. Renaming one there without renaming it here makes people read `unreadable` instead.
  IMAGE_TOO_LARGE: t => t('A file can have up to 40 MB. The others before it were added.'),
  TOO_MANY_PAGES: t => t('A scan can have up to {0} pages.', MOST_PAGES),
  IMAGE_EXPORT_FAILED: t => t('This picture is too large for this device.'),
}
const unreadable: Said = t => t('A file could not be read. Choose photos or PDF files.')

/**
 * One scan, from its first photograph to the file. The dialog shows it, and ends it with `dispose`: what finishes later changes
 * nothing any more.
 */
export function createScanner({
  language,
  onAttach,
  onClose,
  maxAttachments = 10,
  maxFileBytes = 25 * 2 ** 20,
  worker = createScannerWorkerClient(),
  openOcr = createScanOcr,
}: ScannerUse) {
  const listeners = createListeners()
  let isOpen = true
  // Replaced as a whole and not altered in place. `exportScan` relies on that when it compares
  // `pages` and `options` by identity.
  let state: ScannerState = {
    pages: [],
    currentId: '',
    view: 'crop',
    options: {
      name: `Scan ${new Date().toISOString().slice(0, 10)}`,
      format: 'pdf',
      quality: 'high',
      paper: 'auto',
      ocrLanguage: language === 'fa' ? 'both' : 'eng',
      searchable: true,
    },
    busy: null,
    error: null,
    outputs: [],
    text: '',
  }

  function change(next: Partial<ScannerState>) {
    // Work that was under way when the dialog closed still comes through here, and ends without
    // effect.
    if (!isOpen) return
    const changesFiles = next.pages || next.options
    const { outputs } = state
    // `next` is spread last, so the end of an export can set new `outputs` and `text`, while an
    // edit that names only pages or options clears both.
    state = { ...state, ...(changesFiles && { outputs: [], text: '' }), ...next }
    // Only addresses that no output uses any more are given back. Marking a file as attached
    // copies its entry with the same `url`, which therefore stays valid.
    if (state.outputs !== outputs)
      for (const { url } of outputs) if (!state.outputs.some(output => output.url === url)) URL.revokeObjectURL(url)
    listeners.tell()
  }
  const findCurrent = () => state.pages.find(({ id }) => id === state.currentId) ?? state.pages[0]
  const changePage = (id: string, next: (page: ScanPage) => Partial<ScanPage>) =>
    change({ pages: state.pages.map(page => (page.id === id ? { ...page, ...next(page) } : page)) })

  /** Does one thing after the other. */
  async function during(busy: Said, work: () => Promise<void>, onFailure: (error: unknown) => Said) {
    // A second job is dropped and not queued. Edits such as `setLook` do not pass through here, so
    // they can happen while a job runs.
    if (state.busy || !isOpen) return
    change({ busy, error: null })
    try {
      await work()
    } catch (error) {
      // The error ends here and is not thrown again, so callers can wait for the job without
      // catching, and `busy` is cleared after a failure, too.
      change({ error: onFailure(error) })
    }
    change({ busy: null })
  }
  const tellOfIntake = (error: unknown) => refusals[(error as Error).message] ?? unreadable

  async function findCorners(canvas: HTMLCanvasElement): Promise<Pick<ScanPage, 'corners' | 'cropSource'>> {
    try {
      const corners = await worker.run('detect', readPixels(canvas))
      return corners ? { corners, cropSource: 'detected' } : { corners: fullFrame(), cropSource: 'manual' }
    } catch {
      // A worker that fails or takes too long does not keep the page out: it is added with the
      // whole picture as its frame, to be cropped by hand.
      return { corners: fullFrame(), cropSource: 'unavailable' }
    }
  }

  async function addScanPage(canvas: HTMLCanvasElement, detect = true) {
    const blob = new File([await toJpeg(canvas, SOURCE_QUALITY)], 'page.jpg', { type: 'image/jpeg' })
    const crop = detect ? await findCorners(canvas) : ({ corners: fullFrame(), cropSource: 'full' } as const)
    // Checked before the object URL is made, since `dispose` has already given back those it knew
    // and would not see this one.
    if (!isOpen) return
    const id = crypto.randomUUID()
    const page = { id, blob, url: URL.createObjectURL(blob), cropUndo: null, selected: true, ...crop }
    // `plainLook` is copied, so that pages do not share one settings object.
    change({ pages: [...state.pages, { ...page, settings: { ...plainLook } }], currentId: id, view: 'crop' })
  }

  async function takeFile(file: File) {
    if (file.size > LARGEST_FILE) throw new Error('IMAGE_TOO_LARGE')
    // Counted anew for each file. With 18 pages there, a PDF of 3 pages gets room for 2 and is
    // refused before its first page is drawn.
    const room = MOST_PAGES - state.pages.length
    if (room <= 0) throw new Error('TOO_MANY_PAGES')
    // The ending of the name counts as well, because browsers can leave `type` empty.
    if (file.type !== 'application/pdf' && !/\.pdf$/i.test(file.name)) return addScanPage(await loadImageCanvas(file))
    const { importScanPdf } = await import('#client/documents/scanner/importScanPdf.ts')
    for await (const canvas of importScanPdf(file, room)) {
      // Leaving the loop also ends the generator, whose `finally` closes the PDF.
      if (!isOpen) return
      await addScanPage(canvas, false)
    }
  }

  // Starts from the stored photograph each time, so crop and look can be changed again and again
  // without adding up. Preview and export differ only in `maxEdge` and JPEG quality.
  async function renderScanPage({ blob, corners, settings }: ScanPage, maxEdge: number) {
    const image = readPixels(await loadImageCanvas(blob))
    const { data, width, height } = await worker.run('process', image, { corners, settings, maxEdge })
    const canvas = drawCanvas(width, height)
    canvas.getContext('2d')!.putImageData(new ImageData(data, width, height), 0, 0)
    return canvas
  }

  let ocr: { language: OcrLanguage; runner: ScanOcr } | undefined
  let starting = new AbortController()
  /** It stays for the next export. */
  async function ensureScanOcr() {
    const { ocrLanguage } = state.options
    // Starting is slow, so a runner is used again as long as the language is the same. Another
    // language ends the old runner first.
    if (ocr?.language === ocrLanguage) return ocr.runner
    ocr?.runner.destroy()
    // Forgotten before the new one starts: if that fails, the next export tries again and does not
    // get a runner that was ended.
    ocr = undefined
    starting.abort()
    starting = new AbortController()
    // Replaces the text of the job that `during` has begun. It touches neither pages nor options,
    // so the export still counts as current.
    const tell = (share: number) => change({ busy: t => t('Reading text… {0}%', Math.round(share * 100)) })
    const runner = await openOcr(ocrLanguage, tell, starting.signal)
    // `dispose` could not end this runner, as `ocr` was not set yet.
    if (!isOpen) {
      runner.destroy()
      throw new Error('CANCELLED')
    }
    ocr = { language: ocrLanguage, runner }
    return runner
  }

  async function makeFiles({ name, format, paper }: ScanOptions, pages: readonly ExportedPage[]) {
    if (format === 'pdf')
      return [new File([await buildScanPdf(pages, name, paper)], scanPdfName(name), { type: 'application/pdf' })]
    return pages.map(({ jpeg }, at) => new File([jpeg], scanPictureName(name, at + 1), { type: 'image/jpeg' }))
  }

  function exportScan() {
    const { pages, options } = state
    const selected = pages.filter(page => page.selected)
    if (!selected.length) return Promise.resolve()
    // Pages and options can be edited during an export. Each edit makes a new array or object, so
    // comparing identities is enough; moving to another page or view does not count.
    const isStill = () => isOpen && state.pages === pages && state.options === options
    return during(
      t => t('Preparing scans…'),
      async () => {
        // Started before the first page is drawn, so that a recognition that cannot load fails the
        // export early.
        const runner = options.searchable ? await ensureScanOcr() : undefined
        const { maxEdge, jpeg: quality } = qualities[options.quality]
        const exported: ExportedPage[] = []
        // One page at a time, so only one large canvas is being worked on at once.
        for (const [at, page] of selected.entries()) {
          if (!isOpen) return
          change({ busy: t => t('Preparing page {0} of {1}…', at + 1, selected.length) })
          const canvas = await renderScanPage(page, maxEdge)
          const jpeg = await toJpeg(canvas, quality)
          const read = await runner?.recognize(jpeg, options.name)
          exported.push({ jpeg, width: canvas.width, height: canvas.height, read })
        }
        const files = await makeFiles(options, exported)
        // Files made of older pages or options are thrown away without an error. This comes before
        // any object URL is made for them.
        if (!isStill()) return
        change({
          outputs: files.map(file => ({ file, url: URL.createObjectURL(file), attached: false })),
          text: exported.flatMap(({ read }) => read?.text.trim() || []).join('\n\n'),
          view: 'preview',
        })
      },
      error => {
        // Closing the dialog makes running work fail on purpose, which is not worth a message.
        if (isOpen) console.error('Scan export failed', error)
        return t =>
          t('Export failed. Your pages are still here. Retry, or turn off text recognition if OCR could not load.')
      },
    )
  }

  async function attachScanFiles() {
    const rest = state.outputs.filter(({ attached }) => !attached)
    if (state.busy || !state.outputs.length) return
    // With 3 pages exported as JPEG and 2 places left, nothing is sent at all, rather than the
    // first two.
    if (rest.length > maxAttachments)
      return change({
        error: t =>
          maxAttachments === 1
            ? t('Only 1 more file can be attached. Select one page or use PDF.')
            : t('Only {0} attachment slots remain. Select fewer pages or use PDF.', maxAttachments),
      })
    if (rest.some(({ file }) => file.size > maxFileBytes))
      return change({ error: t => t('The scan exceeds the upload limit. Choose a lower quality or fewer pages.') })
    await during(
      t => t('Attaching…'),
      async () => {
        if (state.options.format === 'pdf') await checkPdf(rest.map(({ file }) => file))
        for (const { file } of rest) {
          // Files taken before this one are already marked as attached, so a retry starts with the
          // one that failed.
          if (!(await onAttach(file))) throw new Error('UPLOAD_FAILED')
          // Without this, `onClose` could be called for a dialog that is already closed.
          if (!isOpen) return
          change({ outputs: state.outputs.map(one => (one.file === file ? { ...one, attached: true } : one)) })
        }
        onClose()
      },
      () => t => t('Some files were not attached. Retry to attach only the remaining files.'),
    )
  }

  return {
    subscribe: listeners.subscribe,
    getSnapshot: () => state,
    worker,
    renderScanPage,
    exportScan,
    attachScanFiles,
    during,
    /** Photographs and PDF files, one after the other. What comes after one that can not be taken is left out. */
    async importScanFiles(files: readonly File[]) {
      if (!files.length) return
      const takeAll = async () => {
        for (const file of files) await takeFile(file)
      }
      await during(t => t('Reading pages…'), takeAll, tellOfIntake)
    },
    canAdd: () => !state.busy && state.pages.length < MOST_PAGES,
    /** What the camera sees. */
    capture: (canvas: HTMLCanvasElement) =>
      during(
        t => t('Finding corners…'),
        () => addScanPage(canvas),
        tellOfIntake,
      ),
    async renderPreview(page: ScanPage) {
      return toJpeg(await renderScanPage(page, PREVIEW.maxEdge), PREVIEW.jpeg)
    },

    // Takes neither pages nor options, so looking around keeps the exported files.
    show: (next: Partial<Pick<ScannerState, 'currentId' | 'view' | 'error'>>) => change(next),
    setOptions: (options: Partial<ScanOptions>) => change({ options: { ...state.options, ...options } }),
    // Corners that could not be a page are ignored, and the page keeps its last valid ones.
    setCorners: (id: string, corners: PageQuad) => isValidPageQuad(corners) && changePage(id, () => ({ corners })),
    /** Somebody begins to move a corner: `undoCrop` leads back to here. */
    beginCrop: (id: string) => changePage(id, ({ corners }) => ({ cropUndo: corners })),
    // Without a remembered crop the corners stay as they are, so a second undo does nothing.
    undoCrop: (id: string) =>
      changePage(id, ({ corners, cropUndo }) => ({ corners: cropUndo ?? corners, cropUndo: null })),
    setLook: (id: string, settings: Partial<ScanSettings>) =>
      changePage(id, page => ({ settings: { ...page.settings, ...settings } })),
    /** All pages look like this one. How they are turned stays. */
    applyLookToAll({ settings: { filter, brightness, contrast } }: ScanPage) {
      const look = { filter, brightness, contrast }
      change({ pages: state.pages.map(page => ({ ...page, settings: { ...page.settings, ...look } })) })
    },
    toggle: (id: string) => changePage(id, ({ selected }) => ({ selected: !selected })),
    /** One step towards the beginning (-1) or the end (1). */
    move(step: -1 | 1) {
      const page = findCurrent()
      const from = page ? state.pages.indexOf(page) : -1
      const other = state.pages[from + step]
      // At either end `other` is undefined and nothing moves. With A, B, C and B current, a step
      // of 1 gives A, C, C and then A, C, B.
      if (page && other) change({ pages: state.pages.with(from, other).with(from + step, page) })
    },
    remove(id: string) {
      const at = state.pages.findIndex(page => page.id === id)
      const pages = state.pages.toSpliced(at, 1)
      URL.revokeObjectURL(state.pages[at]!.url)
      // The page that slid into the gap becomes current, or the last one if the end was removed,
      // or none. Of A, B, C, removing B shows C, and removing C shows B.
      change({ pages, currentId: (pages[at] ?? pages.at(-1))?.id ?? '' })
    },
    dispose() {
      // Comes first, so that whatever the following lines make fail finds the scan closed and
      // reports nothing.
      isOpen = false
      worker.destroy()
      starting.abort()
      ocr?.runner.destroy()
      for (const { url } of [...state.pages, ...state.outputs]) URL.revokeObjectURL(url)
    },
  }
}
export type Scanner = ReturnType<typeof createScanner>

/**
 * Passes for exactly one file that has the type, the ending and the first five bytes of a PDF. An
 * empty list fails as well.
 */
async function checkPdf([file, ...others]: readonly File[]) {
  const isPdf =
    file?.type === 'application/pdf' && /\.pdf$/i.test(file.name) && (await file.slice(0, 5).text()) === '%PDF-'
  if (!isPdf || others.length) throw new Error('INVALID_SCAN_PDF')
}
