/*
 * Supplies the id of the first cached mail for opening MailDetail, which needs a list that isn't
 * empty.
 */
import type { Samples } from '#ui/samples';

export default {
  MailDetail: ({ Cache }) => Cache.mail.getMailList()[0]!.id,
} satisfies Samples;
