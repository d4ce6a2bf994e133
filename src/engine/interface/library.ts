/** Brings every kind of object into the factory. Importing this file is what starts the library. */
import { GButton } from './GButton';
import { GComboBox } from './GComboBox';
import { GComponent } from './GComponent';
import { GGraph } from './GGraph';
import { GGroup } from './GGroup';
import { GImage } from './GImage';
import { GImageRow } from './GImageRow';
import { GList } from './GList';
import { GLoader } from './GLoader';
import { GMovieClip } from './GMovieClip';
import { GProgressBar } from './GProgressBar';
import { GSlider } from './GSlider';
import { GTextField } from './GTextField';
import { GTextInput } from './GTextInput';
import { PackageShelf } from './PackageShelf';
import { theme } from './theme';
import { UIObjectFactory } from './UIObjectFactory';

// The keys are the kinds that descriptions name in `k`; an unknown kind falls back to `comp`. This
// runs on import and overwrites what stands under these keys, so classes that replace them must be
// assigned afterwards.
Object.assign(UIObjectFactory.classes, {
  comp: GComponent,
  group: GGroup,
  button: GButton,
  progress: GProgressBar,
  loader: GLoader,
  list: GList,
  image: GImage,
  images: GImageRow,
  graph: GGraph,
  text: GTextField,
  clip: GMovieClip,
  slider: GSlider,
  combo: GComboBox,
  input: GTextInput,
});

// Lets the theme look up fonts among the packages; unknown addresses and items of other types give
// undefined.
theme.fontStyle = (url) => {
  const item = PackageShelf.find(url)?.item;
  return item?.t === 'font' ? item.style : undefined;
};
