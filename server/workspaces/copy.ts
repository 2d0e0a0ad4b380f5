import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Join {0} on Ririda': ['به {0} در ریریدا بپیوندید', "Ririda'da {0} alanına katılın"],
  '{0} has invited you to the workspace {1}.': [
    '{0} شما را به ورکاسپیس {1} دعوت کرده است.',
    '{0} sizi {1} çalışma alanına davet etti.',
  ],
  'Accept the invitation': ['پذیرفتن دعوت', 'Daveti kabul et'],
  '{0} is already in this workspace.': ['{0} از قبل در این ورکاسپیس است.', '{0} zaten bu çalışma alanında.'],
  'This invitation is for {0}. Please sign in with that address.': [
    'این دعوت برای {0} است. لطفاً با همان نشانی وارد شوید.',
    'Bu davet {0} içindir. Lütfen o adresle oturum açın.',
  ],
})
