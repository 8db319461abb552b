/** The controls of the general design theme. */
export {Badge} from '@/ui/themed/Badge';
export {Button} from '@/ui/themed/Button';
export {buttonVariants} from '@/ui/themed/buttonVariants';
export {
  Card,
  CardAction,
  CardContent,
  CardDescription,
  CardFooter,
  CardHeader,
  CardTitle,
} from '@/ui/themed/Card';
export {Input} from '@/ui/themed/Input';
