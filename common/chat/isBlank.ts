/** Whether a text shows nothing: there are letters without any width, beside the spaces that `trim` knows. */
export const isBlank = (text: string) => !/[^\s\p{Default_Ignorable_Code_Point}\p{Cc}\p{Cf}\u2800]/u.test(text)
