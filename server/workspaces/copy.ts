import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  '{0} is already in this workspace.': ['{0} از قبل در این ورکاسپیس است.', '{0} zaten bu çalışma alanında.'],
  'This invitation is for {0}. Please sign in with that address.': [
    'این دعوت برای {0} است. لطفاً با همان نشانی وارد شوید.',
    'Bu davet {0} içindir. Lütfen o adresle oturum açın.',
  ],
})
