import { Lang } from '#core/config/Lang';
import { Alert, type AlertMessage, type AlertOptions, AlertType } from './Alert';

interface Answers extends Omit<AlertOptions, 'callBack' | 'btnTypes' | 'btnLabels'> {
  yesLabel?: string;
  noLabel?: string;
  /** Called for the other button. */
  no?: () => void;
}

/** Asks the player, and calls `yes` if he agrees. */
export function ask(question: string | AlertMessage, yes: () => void, answers: Answers = {}): void {
  const { yesLabel = Lang.get('确定'), noLabel = Lang.get('取消'), no, ...options } = answers;
  Alert.show(question, {
    ...options,
    btnLabels: [noLabel, yesLabel],
    callBack: (answer) => (answer === AlertType.YES ? yes() : no?.()),
  });
}
