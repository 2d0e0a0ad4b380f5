/*
 * Describes to automations what documents offer them: an event, a fact to compare and two steps,
 * with their wording in English, Persian and Turkish. The keys tie the parts together: the event
 * and both steps name the family `docs`, the event lists `doc` among its facts, and that fact
 * points to `doc_id`, which the sample's context fills. The type of the object is then merged into
 * `RulesByFeature`.
 */
import { comparisons } from '#common/automations/catalogue/comparisons.ts'
import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'
import { isBlank, lacksAny } from '#common/automations/model/lacks.ts'

/**
 * `satisfies` checks the shape but keeps the literal keys for `typeof rules`. `create_doc_linked`
 * lacks something only while title and document are both blank, so either one is enough.
 * `attach_doc_to_task` checks `docId` alone: a title without a document does not do.
 */
const rules = {
  families: { docs: { name: ['Documents', 'اسناد', 'Belgeler'], icon: 'tasks', order: 110 } },
  events: {
    'doc.created': {
      name: ['Document created', 'سند ساخته شد', 'Belge oluşturuldu'],
      family: 'docs',
      facts: ['title', 'description', 'creator', 'workspace', 'doc', 'source_type'],
      samples: [
        {
          id: 'doc-created',
          name: ['New doc', 'سند تازه', 'Yeni belge'],
          title: ['New document', 'سند تازه', 'Yeni belge'],
          description: [
            'A document was created in the workspace',
            'سندی در ورکاسپیس ساخته شد',
            'Çalışma alanında bir belge oluşturuldu',
          ],
          context: { doc_id: 'doc-sample-001' },
        },
      ],
    },
  },
  facts: { doc: { name: ['Document', 'سند', 'Belge'], operators: comparisons.id, kind: 'doc', of: 'doc_id' } },
  steps: {
    create_doc_linked: ruleStep({
      name: ['Create linked document', 'ساختن سند مرتبط', 'Bağlantılı belge oluştur'],
      family: 'docs',
      params: { title: 'text', docId: { kind: 'doc', isOptional: true } },
      sentence: [
        ['create the document “{title}”', 'ساخت سند «{title}»', '“{title}” belgesini oluştur'],
        ['create a document', 'ساخت سند', 'belge oluştur'],
      ],
      lacks: [
        [
          [
            'Enter the title, or choose a document.',
            'عنوان را وارد کنید یا سندی را انتخاب کنید.',
            'Başlığı girin ya da bir belge seçin.',
          ],
          ({ title, docId }) => isBlank(title) && isBlank(docId),
        ],
      ],
    }),
    attach_doc_to_task: ruleStep({
      name: ['Attach document to task', 'پیوست سند به تسک', 'Göreve belge ekle'],
      family: 'docs',
      params: { title: { kind: 'text', isOptional: true }, docId: 'doc' },
      sentence: [
        ['attach the document “{title}”', 'پیوست سند «{title}»', '“{title}” belgesini ekle'],
        ['attach a document', 'پیوست یک سند', 'belge ekle'],
      ],
      lacks: [lacksAny(['Choose a document.', 'یک سند انتخاب کنید.', 'Bir belge seçin.'], 'docId')],
    }),
  },
} satisfies FeatureRules
export default rules

/**
 * Taken from the object itself, so a renamed event or step changes the type with it.
 */
declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    documents: typeof rules
  }
}
